import { string } from '@core/store/fields';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { lightCopy } from '@data/records/record';
import { FlashMessages } from '@platform/flash/flash-messages';
import { idsUpTo, libraryServer } from '@testing/library-server';
import { freezeTime, settled } from '@testing/platform-app';
import * as sampleRecords from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { QueryAll } from './query-all';

async function runOut(run: Run<unknown>) {
  run.wait(() => undefined);
  while (run.isRunning) await vi.advanceTimersByTimeAsync(1000);
}

test.each([
  [0, {}, '25@0', 0],
  [50, {}, '25@0 25@24 25@48', 50],
  [60, {}, '25@0 25@24 25@48', 60],
  [50, { firstLimit: 10 }, '10@0 25@9 25@33', 50],
  [60, { loadSinglePage: true }, '25@0', 25],
  [90, { page: { limit: 25, maxOffset: 25 } }, '25@0 25@25', 50],
  [50, { expectedCount: 50 }, '25@0 25@24 25@48', 50],
  [100, { expectedCount: 100 }, '25@0 25@24 25@48 25@72 25@96', 100],
])('%i records with %j take the requests %s', async (count, options, pages, returned) => {
  const { app, server } = libraryServer(count);
  const onPageLoad = vi.fn<() => void>();

  const books = await app.use(QueryAll).perform('book', { page: { limit: 25 }, onPageLoad, ...options });

  expect(books.map(({ id }) => id)).toEqual(idsUpTo(returned));
  expect(server.pages.join(' ')).toBe(pages);
  expect(onPageLoad).toHaveBeenCalledTimes(server.pages.length);
});

test('after a full first page, two pages load at once, and missing rows are requested again', async () => {
  const { app, nextRequest } = scriptedStore();
  const onPageLoad = vi.fn<(books: readonly { id: string }[]) => void>();
  const load = app.use(QueryAll).perform('book', { page: { limit: 2 }, onPageLoad });
  const books = (...ids: number[]) => ({ data: ids.map((id) => ({ type: 'books', id: String(id) })) });

  await (await nextRequest()).respond(books(1, 2));
  const [second, third] = [await nextRequest(), await nextRequest()];
  await third.respond(books(5));
  await second.respond({ ...books(3), links: { next: '/v1/books' } });

  const rest = await nextRequest();
  expect(rest.line).toContain('page[limit]=2&page[offset]=3');
  await rest.respond(books(4, 5));
  await (await nextRequest()).respond(books());

  expect((await load).map(({ id }) => id)).toEqual(idsUpTo(5));
  expect(onPageLoad.mock.calls.flatMap(([page]) => page.map(({ id }) => id))).toEqual(idsUpTo(5));
});

test('a long list keeps four requests going until the last page', async () => {
  const { app, nextRequest, requests } = scriptedStore();
  const load = app.use(QueryAll).perform('book', { page: { limit: 1 }, expectedCount: 5 });
  const asked = [await nextRequest(), await nextRequest(), await nextRequest(), await nextRequest()];
  const book = (id: string) => ({ data: [{ type: 'books', id }] });

  await asked[0]?.respond(book('1'));
  expect((await nextRequest()).line).toContain('page[offset]=4');

  await asked[2]?.respond({ data: [] });
  await asked[1]?.respond(book('2'));
  // Requests beyond the last page are not waited for.
  expect(await load).toHaveLength(2);
  expect(requests).toEqual([]);
});

test('the expected pages load at once, and then any further ones', async () => {
  const { app, nextRequest } = scriptedStore();
  const booksOf = (ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });
  const load = app.use(QueryAll).perform('book', { page: { limit: 2 }, expectedCount: 3 });

  const [first, second] = [await nextRequest(), await nextRequest()];
  await first.respond(booksOf(['1', '2']));
  await second.respond(booksOf(['3', '4']));
  await (await nextRequest()).respond(booksOf(['5']));

  expect((await load).map(({ id }) => id)).toEqual(idsUpTo(5));
});

test('a query by id sends no request after the last id, even if its page is full', async () => {
  const { app, nextRequest } = scriptedStore();
  const booksOf = (ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });
  const ids = idsUpTo(200);
  const load = app.use(QueryAll).byIds('book', ids);

  await (await nextRequest()).respond(booksOf(ids.slice(0, 100)));
  await (await nextRequest()).respond(booksOf(ids.slice(100)));

  expect(await load).toHaveLength(200);
});

test('an empty list of ids finds nothing and sends no request', async () => {
  const { app, nextRequest, requests } = scriptedStore();
  const queryAll = app.use(QueryAll);
  const find = (author: string[]) => queryAll.perform('book', { ids: { author }, filter: { title: 'a' } });

  expect(find([]).value).toEqual([]);
  expect(queryAll.byIds('book', []).value).toEqual([]);
  await settled();
  expect(requests).toEqual([]);

  const load = find(['5', '6']);
  const request = await nextRequest();
  expect(request.line).toContain('?filter[title]=a&filter[author]=5,6&');
  await request.respond({ data: [] });
  await load;
});

test('too many ids for one address take several requests, and too many excluded ids are filtered out here', async () => {
  const { app, nextRequest } = scriptedStore();
  const books = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });
  const ids = (first: number) => idsUpTo(700).map((id) => String(first + Number(id)));

  const filter = { author: ids(2_000_000).join(','), 'not-id': ids(4_000_000) };
  const load = app.use(QueryAll).perform('book', { filter });

  const asked: string[] = [];
  for (let last = ''; !last.includes('2000700'); asked.push(last)) {
    const request = await nextRequest();
    expect(encodeURIComponent(request.line).length).toBeLessThan(8000);

    last = request.line;
    expect(last).toContain('filter[not-id]=4000001,');
    await request.respond(books('4000700', '900', String(asked.length)));
  }

  expect(asked.join().match(/\b2000\d{3}\b/g)).toEqual(ids(2_000_000));
  expect((await load).map(({ id }) => id)).toEqual(['900', ...asked.keys()].map(String));
});

test.each([
  ['another list of ids', { author: idsUpTo(400).map((id) => 2_000_000 + Number(id)) }],
  ['many filters', Object.fromEntries(idsUpTo(25).map((id) => [`filter-${id}`, 'Asphalt: 12.5 mm, 64-22']))],
])('the fields of a light copy leave less room for %s and for excluded ids', async (_, others) => {
  const fields = Object.fromEntries(idsUpTo(200).map((id) => [`aFieldWithALongName${id}`, string]));
  class WideBook extends lightCopy('wide', 'book', [], fields) {}
  const { app, nextRequest } = scriptedStore([...Object.values(sampleRecords), WideBook]);
  const filter = { ...others, 'not-id': idsUpTo(400).map((id) => 4_000_000 + Number(id)) };
  const load = app.use(QueryAll).perform('wide.book' as 'book', { filter });

  while (load.isRunning) {
    const request = await nextRequest();
    expect(encodeURIComponent(request.line).length).toBeLessThan(8000);
    expect(request.line).toContain('4000020,');
    await request.respond({ data: [] });
  }
  expect(await load).toEqual([]);
});

test('ids that are joined with "+" are split over several requests too', async () => {
  const { app, nextRequest } = scriptedStore();
  const subject = `Plan|${idsUpTo(2000).join('+')}`;
  const load = app.use(QueryAll).perform('book', { filter: { subject } });

  const first = await nextRequest();
  await first.respond({ data: [] });
  const second = await nextRequest();
  await second.respond({ data: [] });

  await load;
  expect([first.line, second.line].map((line) => /subject]=(.*?)&/.exec(line)?.[1])).toEqual([
    `Plan|${idsUpTo(1000).join('+')}`,
    `Plan|${idsUpTo(2000).slice(1000).join('+')}`,
  ]);
});

test('a busy server is asked for fewer rows, up to three times', async () => {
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

test('the whole list arrives from a server that can send only a row or two at a time', async () => {
  freezeTime();
  const { app, server } = libraryServer(12);
  server.isBusyFor = (request) => [2, 4, 5].includes(request);

  const load = app.use(QueryAll).perform('book', { page: { limit: 5 } });
  await runOut(load);

  expect(server.pages.slice(0, 6).join(' ')).toBe('5@0 5@4 5@8 3@4 2@4 2@4');
  expect(load.value?.map(({ id }) => id)).toEqual(idsUpTo(12));
});

test('after a 429, pages load one after another', async () => {
  freezeTime();
  const { app, server } = libraryServer(600);
  server.busyResponse = { status: 429 };
  server.isBusyFor = (request) => request === 3;
  const load = app.use(QueryAll).perform('book');

  await runOut(load);
  expect(load.value).toHaveLength(600);
  // Four requests at once would have made three more.
  expect(server.pages).toEqual([
    '100@0',
    '100@99',
    '100@198',
    '100@198',
    '100@297',
    '100@396',
    '100@495',
    '100@594',
  ]);
});

test('a caller can limit how long a page takes, and how often it is requested again', async () => {
  freezeTime();
  const { app, requests } = scriptedStore();
  const limits = { maxPageSeconds: 5, maxRetryCount: 1, timeOutMessage: 'The books take a while.' };

  const load = app.use(QueryAll).perform('book', limits);
  await runOut(load);

  expect(requests.map(({ line }) => line.replace(/.*\?/, ''))).toEqual([
    'page[limit]=100&page[offset]=0',
    'page[limit]=50&page[offset]=0',
  ]);
  expect(load.error).toMatchObject({ status: '504' });
  expect(app.use(FlashMessages).queue).toMatchObject([{ message: 'The books take a while.' }]);
});

test('a single page has all its rows, even if a busy server sends them in parts', async () => {
  freezeTime();
  const { app, server } = libraryServer(60);
  server.isBusyFor = (request) => request === 1;

  const load = app.use(QueryAll).perform('book', { page: { limit: 25 }, loadSinglePage: true });
  await runOut(load);

  expect(server.pages.join(' ')).toBe('25@0 13@0 12@13');
  expect(load.value?.map(({ id }) => id)).toEqual(idsUpTo(25));
});

test('a busy server gets the pause that it asks for, unless it is too long', async () => {
  freezeTime();
  const { app, server } = libraryServer(3);
  server.isBusyFor = (request) => request !== 2;
  server.busyResponse = { status: 429, headers: { 'Retry-After': '20' } };

  const load = app.use(QueryAll).perform('book');
  load.wait(() => undefined);
  await vi.advanceTimersByTimeAsync(19_000);
  expect(server.pages).toEqual(['100@0']);
  await vi.advanceTimersByTimeAsync(2000);
  expect(server.pages).toEqual(['100@0', '100@0']);
  expect(load.value).toHaveLength(3);

  server.busyResponse = { status: 503, headers: { 'Retry-After': 'Mon, 01 Jun 2026 09:00:00 GMT' } };
  const hopeless = app.use(QueryAll).perform('book');
  await runOut(hopeless);
  expect(hopeless.error).toMatchObject({ status: '503' });
  expect(server.pages).toHaveLength(3);
});

test('four loads run at once, and a load that is cancelled in the queue sends no request', async () => {
  const { app, requests, nextRequest } = scriptedStore();
  const load = (title: string) =>
    spawn(app, function* () {
      yield* app.use(QueryAll).perform('book', { filter: { title }, loadSinglePage: true, onPageLoad() {} });
    });

  const loads = ['a', 'b', 'c', 'd', 'e', 'f'].map(load);
  await settled();
  expect(requests).toHaveLength(4);

  loads[4]?.cancel();
  await (await nextRequest()).respond({ data: [] });
  await settled();

  expect(requests.slice(3).map(({ line }) => line)).toEqual([
    'GET https://server.test/v1/books?filter[title]=f&page[limit]=100&page[offset]=0',
  ]);
});
