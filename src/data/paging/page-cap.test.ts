// The server sends at most 25 rows, even if a request asks for more.
import { Owner } from '@core/services/owner';
import type { PageCap } from '@demo/json-api/query';
import { startServices } from '@testing/start-services';
import { autorun, when } from 'mobx';
import { expect, test, vi } from 'vitest';
import { FindAndLoadMissing } from '../caches/find-and-load-missing';
import { BackTransition } from '../loading/back-transition';
import { QueryAll } from '../loading/query-all';
import { Fetch } from '../persistence/fetch';
import { InfiniteScroll } from './infinite-scroll';
import { pagedModelTask } from './paged-model-task';

/** A branch with 60 classifications. */
async function start(cap: PageCap = { rows: 25 }) {
  const services = await startServices();
  const { demo, store } = services;

  const row = demo.db.add('brokers', { 'company-name': 'North' });
  const ids = Array.from(
    { length: 60 },
    (_, at) => demo.db.add('quality-control-classifications', { name: `Check ${at}`, broker: row }).id,
  );
  demo.pageCap = cap;

  const branch = await store.find('broker', row.id);
  return { ...services, row, branch, ids, filter: { broker: row.id } };
}

type Started = Awaited<ReturnType<typeof start>>;

type Load = (started: Started) => PromiseLike<readonly { id: string }[]>;

const idsOf = (records: readonly { id: string }[]) => records.map(({ id }) => id);

const LOADS_BY_ID: [string, Load][] = [
  [
    'meta by id',
    ({ app, ids }) => app.use(Fetch).metaForCollection('quality-control-classification', ids, '-default'),
  ],
  ['records by id', ({ app, ids }) => app.use(FindAndLoadMissing).all('quality-control-classification', ids)],
  [
    'a to-many whose ids are known',
    ({ branch, ids }) => {
      branch.setIdsOf('qualityControlClassifications', ids);
      return branch.load('qualityControlClassifications');
    },
  ],
];

test.each<[string, number, Load]>([
  [
    'every page of a query',
    60,
    ({ app, filter }) => app.use(QueryAll).perform('quality-control-classification', { filter }),
  ],
  [
    'a single page',
    40,
    ({ app, filter }) =>
      app
        .use(QueryAll)
        .perform('quality-control-classification', { filter, page: { limit: 40 }, loadSinglePage: true }),
  ],
  [
    'a pager',
    30,
    ({ app, filter }) =>
      new InfiniteScroll(new Owner(app), 'quality-control-classification').loadFirstPage({
        filter,
        page: { limit: 30 },
      }),
  ],
  [
    'the ids of a query',
    60,
    async ({ app, filter }) =>
      (await app.use(Fetch).idsForFilter('quality-control-classification', filter)).map((id) => ({ id })),
  ],
  [
    'a to-many, page by page',
    60,
    ({ branch }) =>
      branch.reloadHasManyTask.perform('qualityControlClassifications', [], { page: { limit: 50 } }),
  ],
  ...LOADS_BY_ID.map(([name, load]): [string, number, Load] => [name, 60, load]),
])('%s brings %i rows', async (_, count, load) => {
  const started = await start();
  expect(idsOf(await load(started))).toEqual(started.ids.slice(0, count));
});

test.each(LOADS_BY_ID)('%s comes in full although a busy server cuts its pages silently', async (_, load) => {
  const started = await start({ rows: 25, isSilent: true });
  started.demo.faults.add({ path: 'page[limit]=60', status: 504, times: 1 });
  expect(idsOf(await load(started))).toEqual(started.ids);
});

test('records that have left a list stay although the server cuts its pages silently', async () => {
  const { app, demo, store, ids, filter } = await start({ rows: 25, isSilent: true });
  const query = { filter, page: { limit: 25 } };
  await app.use(QueryAll).perform('quality-control-classification', query);

  for (const id of ids.slice(20)) demo.db.get('quality-control-classifications', id).set({ broker: 1 });
  await app.use(QueryAll).perform('quality-control-classification', query);

  expect(idsOf(store.peekAll('quality-control-classification'))).toEqual(expect.arrayContaining(ids));
});

test('a list scrolls to its end, and Back brings all that was showing', async () => {
  const { app, ids, filter } = await start({ rows: 10 });
  const list = pagedModelTask(new Owner(app), 'quality-control-classification', () => ({ filter }));

  list.start();
  await list.wait();
  while (list.hasMore) {
    list.loadMore();
    await when(() => !list.isRunning);
  }
  expect(idsOf(list.records)).toEqual(ids);

  vi.spyOn(app.use(BackTransition), 'hasBackTransition', 'get').mockReturnValue(true);
  list.start();
  expect(idsOf(await list.wait())).toEqual(ids);
});

test.each([5, 20])('after a colleague has deleted a row, the next page of %i skips none', async (limit) => {
  const { app, demo, ids, filter } = await start();
  const pager = new InfiniteScroll(new Owner(app), 'quality-control-classification');

  const [first] = await pager.loadFirstPage({ filter, page: { limit } });
  demo.db.get('quality-control-classifications', first?.id ?? '').remove();

  pager.loadMore();
  await when(() => !pager.isRunning);
  expect(idsOf(pager.records)).toEqual(ids.slice(1, 2 * limit + 1));
});

test.each<[number, number, { limit: number; firstLimit?: number; cap?: number }]>([
  [1, 2, { limit: 25 }],
  [3, 2, { limit: 25 }],
  [3, 2, { limit: 50 }],
  [3, 3, { limit: 50, firstLimit: 10, cap: 10 }],
])(
  '%i rows that a colleague deletes after page %i hide none of the others, with %j',
  async (count, pageNumber, { limit, firstLimit, cap = 25 }) => {
    const { app, demo, ids, filter } = await start({ rows: cap });
    const gone = ids.slice(0, count).map((id) => demo.db.get('quality-control-classifications', id));
    let pageCount = 0;

    const records = await app.use(QueryAll).perform('quality-control-classification', {
      filter,
      page: { limit },
      firstLimit,
      onPageLoad: () => ++pageCount === pageNumber && gone.forEach((row) => row.remove()),
    });
    expect(idsOf(records).filter((id) => !ids.slice(0, count).includes(id))).toEqual(ids.slice(count));
  },
);

test.each([false, true])('removing one of 60 members leaves 59 (silent cap: %s)', async (isSilent) => {
  const { branch, row, ids } = await start({ rows: 25, isSilent });

  branch.qualityControlClassifications = (await branch.load('qualityControlClassifications')).slice(1);
  await branch.save();

  expect(idsOf(row.many('quality-control-classifications'))).toEqual(ids.slice(1));
});

test('a to-many whose second page fails does not pass for a whole one, and a view gets all of it', async () => {
  const { branch, demo, ids } = await start();

  demo.faults.add({ path: 'page[offset]=24', status: 500, times: 2 });
  await expect(
    branch.reloadHasManyTask.perform('qualityControlClassifications', [], { page: { limit: 25 } }),
  ).rejects.toThrow('fail');
  await expect(branch.load('qualityControlClassifications')).rejects.toMatchObject({ status: '500' });
  expect(branch.hasReceived('qualityControlClassifications')).toBe(false);

  const stop = autorun(() => branch.qualityControlClassifications);
  await expect.poll(() => branch.idsOf('qualityControlClassifications')).toEqual(ids);
  stop();
});
