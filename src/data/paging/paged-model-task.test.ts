import { Owner } from '@core/services/owner';
import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { idsUpTo, libraryServer } from '@testing/library-server';
import { scriptedStore } from '@testing/scripted-store';
import { when } from 'mobx';
import { expect, test, vi } from 'vitest';
import { BackTransition } from '../loading/back-transition';
import { saveValues } from '../persistence/save-values';
import { InfiniteScroll } from './infinite-scroll';
import { loadAllPages } from './load-all-pages';
import { pagedModelTask } from './paged-model-task';

function setUp(count: number) {
  const { app, server } = libraryServer(count);
  const owner = new Owner(app);
  const list = pagedModelTask(owner, 'book', () => ({ sort: 'title' }));

  async function after(step: () => void) {
    step();
    await when(() => !list.isRunning);
  }

  async function scrollToEnd() {
    while (list.hasMore) await after(list.loadMore);
  }

  return { owner, server, list, after, scrollToEnd, ids: () => list.records.map(({ id }) => id) };
}

test('pages grow once more than 50 rows are held, and end with a short one', async () => {
  const { server, list, after, scrollToEnd, ids } = setUp(110);

  await after(() => list.start());
  await scrollToEnd();

  expect(server.pages.join(' ')).toBe('15@0 15@14 15@28 15@42 50@56 50@105');
  expect(ids()).toEqual(idsUpTo(110));
});

test('a list may leave out some rows of each page, and still loads the pages after it', async () => {
  const { owner, server } = setUp(40);
  const list = pagedModelTask(owner, 'book', () => ({}), {
    *filterPage(page) {
      return page.filter(({ id }) => Number(id) > 20);
    },
  });

  list.start();
  await list.wait();
  expect([list.records, list.hasMore]).toEqual([[], true]);

  expect(await spawn(owner, () => loadAllPages(list))).toBe(true);
  expect(list.records.map(({ id }) => id)).toEqual(idsUpTo(40).slice(20));
  expect(server.pages.join(' ')).toBe('15@0 15@14 15@28');
});

test('a list ends although its address knows no paging', async () => {
  const { server, list, after, scrollToEnd, ids } = setUp(15);
  server.knowsPages = false;

  await after(() => list.start());
  await scrollToEnd();

  expect(server.pages.join(' ')).toBe('15@0 15@14 15@28');
  expect(ids()).toEqual(idsUpTo(15));
});

test('time-outs lose no row and double none', async () => {
  const { server, list, after, scrollToEnd, ids } = setUp(48);
  server.isBusyFor = (request) => request === 1 || request === 4;

  await after(() => list.start());
  await scrollToEnd();

  expect(server.pages.join(' ')).toBe('15@0 5@0 15@4 15@18 5@18 15@22 15@36');
  expect(ids()).toEqual(idsUpTo(48));
});

test('a page that fails twice keeps the rows, and waits for a retry', async () => {
  const { server, list, after, ids } = setUp(20);
  server.isBusyFor = (request) => request === 2 || request === 3;

  await after(() => list.start());
  await after(list.loadMore);
  expect(ids()).toHaveLength(15);
  expect(list.hasMore).toBe(false);
  expect(list.errors).toMatchObject([{ detail: 'Too busy' }]);

  await after(list.retry);
  expect(ids()).toEqual(idsUpTo(20));
  expect(list.errors).toEqual([]);
});

test('a reload and a way back bring all the rows that were showing; a new visit only the first page', async () => {
  const { owner, server, list, after } = setUp(100);
  const isBack = vi.spyOn(owner.use(BackTransition), 'hasBackTransition', 'get').mockReturnValue(true);

  await after(() => list.start());
  await after(list.loadMore);
  await after(() => {
    list.reload();
    expect(list.records).toHaveLength(29);
  });
  await after(() => list.start());
  isBack.mockReturnValue(false);
  await after(() => list.start());

  expect(server.pages.join(' ')).toBe('15@0 15@14 29@0 29@0 15@0');
});

test('a list that is opened while a record is being created shows the record once it is saved', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const list = pagedModelTask(new Owner(app), 'shelf.list.book');
  const book = { type: 'books', id: '1' };
  const saving = saveValues(store.create('book'), { title: 'Oak' });
  const save = await nextRequest();

  list.start();
  await (await nextRequest()).respond({ data: [] });
  expect(list.records).toEqual([]);

  await save.respond({ data: book }, 201);
  await saving;
  await (await nextRequest()).respond({ data: [book] });
  expect(list.records).toMatchObject([{ id: '1' }]);
});

test('all pages come although the list is just being loaded again', async () => {
  const { owner, list, after, ids } = setUp(40);

  await after(() => list.start());
  list.reload();

  expect(await spawn(owner, () => loadAllPages(list))).toBe(true);
  expect(ids()).toEqual(idsUpTo(40));
});

test('loading all pages ends with the view that owns them', async () => {
  const { app } = libraryServer(40);
  const [view, table] = [new Owner(app), new Owner(app)];
  const pager = new InfiniteScroll(view, 'book');
  await pager.loadFirstPage();

  const loading = spawn(table, () => loadAllPages(pager));
  view.destroy();

  expect(await loading).toBe(false);
});

test('a query may wait', async () => {
  const { owner, server } = setUp(5);
  const list = pagedModelTask(owner, 'book', function* () {
    yield* sleep(1);
    return { page: { limit: 3 } };
  });

  list.start();
  await list.wait();
  list.loadMore();
  await when(() => !list.isRunning);

  expect(server.pages).toEqual(['3@0', '3@3']);
  expect(list.records.map(({ id }) => id)).toEqual(['1', '2', '3', '4', '5']);
});

test("a view's pager returns the first page, then the rest, and starts over with a new query", async () => {
  const { owner, server } = setUp(7);
  const pager = new InfiniteScroll(owner, 'book');

  expect(await pager.loadFirstPage({ page: { limit: 2 } })).toHaveLength(2);
  expect(await spawn(owner, () => loadAllPages(pager))).toBe(true);
  expect(pager.hasMore).toBe(false);
  expect(pager.value).toHaveLength(7);

  pager.start({ page: { limit: 5 } });
  expect(pager.isLoading).toBe(true);
  expect(pager.value).toBeUndefined();
  await when(() => pager.hasMore);

  expect(server.pages.join(' ')).toBe('2@0 2@2 2@4 2@6 5@0');
});
