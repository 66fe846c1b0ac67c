import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { idsUpTo, libraryServer } from '@testing/library-server';
import { freezeTime, settled } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { QueryAll } from './query-all';

async function runOut(run: Run<unknown>) {
  run.wait(() => undefined);
  while (run.isRunning) await vi.advanceTimersByTimeAsync(1000);
}

test.each([
  [0, {}, '25@0', 0],
  [50, {}, '25@0 25@25 25@50', 50],
  [60, {}, '25@0 25@25 25@50', 60],
  [60, { loadSinglePage: true }, '25@0', 25],
])('%i records with %j are asked for as %s', async (count, options, pages, answered) => {
  const { app, server } = libraryServer(count);
  const onPageLoad = vi.fn<() => void>();

  const books = await app.use(QueryAll).perform('book', { page: { limit: 25 }, onPageLoad, ...options });

  expect(books.map(({ id }) => id)).toEqual(idsUpTo(answered));
  expect(server.pages.join(' ')).toBe(pages);
  expect(onPageLoad).toHaveBeenCalledTimes(server.pages.length);
});

test('ids that an address cannot hold are asked for in several requests, or left out of the answer', async () => {
  const { app, nextRequest } = scriptedStore();
  const books = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });
  const listed = (line: string, key: string) => line.split(`filter[${key}]=`)[1]?.split('&')[0]?.split(',');

  const filter = { author: idsUpTo(501).join(','), 'not-id': idsUpTo(502) };
  const load = app.use(QueryAll).perform('book', { filter });

  const first = await nextRequest();
  expect([listed(first.line, 'author'), listed(first.line, 'not-id')]).toEqual([idsUpTo(500), idsUpTo(500)]);
  await first.answer(books('501', '900'));

  const second = await nextRequest();
  expect(listed(second.line, 'author')).toEqual(['501']);
  await second.answer(books('900', '901'));

  expect((await load).map(({ id }) => id)).toEqual(['900', '901']);
});

test('a busy server is asked again for less, but not for ever', async () => {
  freezeTime();
  const { app, server } = libraryServer(230);

  server.isBusyFor = (request) => request % 3 === 2;
  const load = app.use(QueryAll).perform('book');
  await runOut(load);
  expect(load.value?.map(({ id }) => id)).toEqual(idsUpTo(230));

  server.isBusyFor = () => true;
  const hopeless = app.use(QueryAll).perform('book');
  await runOut(hopeless);
  expect(hopeless.error).toMatchObject({ status: '503' });
});

test('four loads run at once, and one whose caller is cancelled in the queue is never sent', async () => {
  const { app, requests, nextRequest } = scriptedStore();
  const load = (title: string) =>
    spawn(app, function* () {
      yield* app.use(QueryAll).perform('book', { filter: { title }, loadSinglePage: true, onPageLoad() {} });
    });

  const loads = ['a', 'b', 'c', 'd', 'e', 'f'].map(load);
  await settled();
  expect(requests).toHaveLength(4);

  loads[4]?.cancel();
  await (await nextRequest()).answer({ data: [] });
  await settled();

  expect(requests.slice(3).map(({ line }) => line)).toEqual([
    'GET https://server.test/v1/books?filter[title]=f&page[limit]=100&page[offset]=0',
  ]);
});
