// What the store holds when a colleague has deleted, moved or edited records, and the same query runs again.
import { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import { settled } from '@core/tasks/waits';
import type { Row } from '@demo/database/row';
import { idsUpTo } from '@testing/library-server';
import { freezeTime } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { startServices } from '@testing/start-services';
import { autorun } from 'mobx';
import { expect, test, vi } from 'vitest';
import { FindAndLoadMissing } from '../caches/find-and-load-missing';
import { pagedModelTask } from '../paging/paged-model-task';
import { saveValues } from '../persistence/save-values';
import { QueryAll } from './query-all';
import { RecordList } from './record-list';

/** A branch with three quality control classifications. */
async function start() {
  const services = await startServices();
  const { app, demo, store } = services;
  const row = demo.db.add('brokers', { 'company-name': 'North' });
  const add = (name: string) => demo.db.add('quality-control-classifications', { name, broker: row });
  const filter = { broker: row.id };
  const branch = await store.find('broker', row.id);

  return {
    ...services,
    laborer: add('Laborer'),
    operator: add('Operator'),
    teamster: add('Teamster'),
    branch,
    query: () => app.use(QueryAll).perform('quality-control-classification', { filter }),
    held: () => store.peekAll('quality-control-classification').filter(({ brokerId }) => brokerId === row.id),
  };
}

type Started = Awaited<ReturnType<typeof start>>;

const LOADS: Record<string, (started: Started) => () => unknown> = {
  'every page of a query': ({ query }) => query,
  'a record list': ({ app, branch }) => {
    const query = { filter: { broker: branch.id } };
    const list = new RecordList(new Owner(app), 'quality-control-classification', {
      query,
      holds: () => true,
    });
    return () => list.reload();
  },
  'a paged list': ({ app, branch }) => {
    const list = pagedModelTask(new Owner(app), 'quality-control-classification', () => ({
      filter: { broker: branch.id },
    }));
    return async () => {
      list.start();
      await list.wait();
    };
  },
  "an owner's list":
    ({ branch }) =>
    () =>
      branch.reloadRelationship('qualityControlClassifications'),
  'an owner with its list':
    ({ branch }) =>
    () =>
      branch.reload({ include: 'quality-control-classifications' }),
};

test.each(Object.entries(LOADS))(
  '%s removes deleted records and updates moved ones, with one more request',
  async (_, prepare) => {
    const started = await start();
    const { demo, store, laborer, operator, held, networkIdle } = started;
    const load = prepare(started);
    const requestsOf = async (step: () => unknown) => {
      const before = demo.requests.length;
      await step();
      await networkIdle();
      return demo.requests.length - before;
    };

    const usual = await requestsOf(load);
    expect(held()).toHaveLength(3);
    expect(await requestsOf(load)).toBe(usual);

    laborer.remove();
    operator.set({ broker: 1, name: 'Foreman' });

    expect(await requestsOf(load)).toBe(usual + 1);
    expect(held().map(({ name }) => name)).toEqual(['Teamster']);
    expect(store.peek('quality-control-classification', operator.id)?.name).toBe('Foreman');
    expect(await requestsOf(load)).toBe(usual);
  },
);

test('a record that was created here, and then deleted by a colleague, is removed', async () => {
  const { demo, store, branch, query, held } = await start();
  await query();

  const created = await store
    .create('quality-control-classification', { name: 'Flagger', brokerId: branch.id })
    .save();
  demo.db.get('quality-control-classifications', created.id).remove();
  await query();

  expect(held().map(({ name }) => name)).toEqual(['Laborer', 'Operator', 'Teamster']);
});

test('a record that is created here during a load stays, although the response lacks it', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const load = app.use(QueryAll).perform('book');
  const reading = await nextRequest();

  const book = store.create('book', { title: 'Elm' });
  const save = book.save();
  await (await nextRequest()).respond({ data: { type: 'books', id: '7' } });
  await save;

  await reading.respond({ data: [] });
  const rereading = await nextRequest();
  expect(rereading.line).toContain('filter[id]=7');
  await rereading.respond({ data: [{ type: 'books', id: '7' }] });
  await load;
  expect(store.peekAll('book')).toEqual([book]);
});

test('a query for one owner removes a deleted record that another query had returned', async () => {
  const { app, laborer, query, held } = await start();
  await app.use(QueryAll).byIds('quality-control-classification', [laborer.id]);
  laborer.remove();
  await query();

  expect(held().map(({ name }) => name)).toEqual(['Operator', 'Teamster']);
});

test('a query for customer 1 leaves the records of branch 1 alone', async () => {
  const { app, demo, store } = await startServices();
  const add = (organization: Row) =>
    demo.db.add('user-credential-classifications', { name: 'Forklift', organization });
  const ofBranch = add(demo.db.get('brokers', 1));
  add(demo.db.get('customers', 1));
  const load = (organization: string) =>
    app.use(QueryAll).perform('user-credential-classification', { filter: { organization } });

  await load('Broker|1');
  await load('Customer|1');
  expect(demo.requests.filter(({ address }) => decodeURIComponent(address).includes('filter[id]'))).toEqual(
    [],
  );

  ofBranch.remove();
  await load('Broker|1');
  expect(store.peek('user-credential-classification', ofBranch.id)).toBeUndefined();
});

/** A server script for queries of books, which all belong to author 1. */
function startAsking() {
  const { app, store, requests, nextRequest } = scriptedStore();
  const ask = (filter: Filter) => app.use(QueryAll).perform('book', { filter });
  const respond = async (ids: readonly string[]) => {
    const author = { data: { type: 'authors', id: '1' } };
    const attributes = { 'page-count': 100 };
    const data = ids.map((id) => ({ type: 'books', id, attributes, relationships: { author } }));
    await (await nextRequest()).respond({ data });
  };

  return { store, requests, nextRequest, ask, respond };
}

type Filter = Record<string, string>;

test.each<[string, Filter, Filter]>([
  ['the same query', { status: 'draft' }, { status: 'draft' }],
  ['the same owners in another order', { author: '1,2' }, { author: '2,1' }],
])('records of a cancelled load are checked by the next load: %s', async (_, first, second) => {
  const { store, nextRequest, ask, respond } = startAsking();

  // On a screen, this happens when a new row starts a load that cancels this one.
  const load = ask(first);
  const stop = autorun(() => store.peekAll('book').length > 0 && load.cancel());
  await respond(['1', '2']);
  stop();
  expect(load.isCancelled).toBe(true);

  const again = ask(second);
  await respond(['1']);
  expect((await nextRequest()).line).toContain('filter[id]=2');
  again.cancel();
});

test('a record of authors 1, 2 and 3 is checked once when a query for authors 1 and 2 lacks it', async () => {
  const { nextRequest, ask, respond } = startAsking();
  const load = async (author: string, ids: readonly string[], missing?: string) => {
    const loading = ask({ author, status: 'draft' });
    await respond(ids);
    if (missing) {
      const rereading = await nextRequest();
      expect(rereading.line).toContain(`filter[id]=${missing}`);
      await rereading.respond({ data: [{ type: 'books', id: missing }] });
    }
    await loading;
  };

  await load('1,2,3', ['1', '2']);
  await load('1,2', ['1'], '2');
  await load('1', ['1']);
  await load('1,3', ['1']);
});

test.each<[string, Filter, boolean]>([
  ['its author', { author: '1' }, true],
  ['its pages', { author: '1', page_count_min: '90' }, true],
  ['too many pages', { page_count_min: '101' }, false],
  ['more than its values tell', { author: '1', in_stock: 'true' }, false],
])('a record from another list is read once if a list lacks it by %s', async (_, filter, isRead) => {
  const { requests, nextRequest, ask, respond } = startAsking();
  const other = ask({ popular: 'true' });
  await respond(['1', '2']);
  await other;

  for (const isFirst of [true, false]) {
    const load = ask(filter);
    await respond(['1']);
    if (isRead && isFirst) {
      const rereading = await nextRequest();
      expect(rereading.line).toContain('filter[id]=2');
      await rereading.respond({ data: [{ type: 'books', id: '2' }] });
    }
    await load;
    expect(requests).toEqual([]);
  }
});

test('a list shows after ten seconds, although the read of a record that it lacks hangs', async () => {
  freezeTime();
  const { nextRequest, ask, respond } = startAsking();
  const other = ask({ popular: 'true' });
  await respond(['1', '2']);
  await other;

  for (const _ of ['first load', 'second load']) {
    const load = ask({ author: '1' });
    await respond(['1']);
    expect((await nextRequest()).line).toContain('filter[id]=2');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(load.isSuccessful).toBe(true);
  }
});

test('after a 404, a listed record is removed, and one that came only with other records stays', async () => {
  const { app, store, nextRequest } = scriptedStore();
  store.push({ data: { type: 'authors', id: '7', attributes: { name: 'Elm' } } });
  const listing = app.use(QueryAll).perform('book');
  await (await nextRequest()).respond({ data: [{ type: 'books', id: '1' }] });
  await listing;

  for (const type of ['author', 'book'] as const) {
    const reading = settled(store.find(type, type === 'author' ? '7' : '1', { reload: true }));
    await (await nextRequest()).respond({ errors: [{ detail: 'Not found' }] }, 404);
    await reading;
  }

  expect([store.peek('author', '7')?.name, store.peekAll('book')]).toEqual(['Elm', []]);
});

test('a member that its owner once lacked by mistake is removed ten minutes after it is deleted', async () => {
  const { store, branch, laborer, networkIdle, clock } = await start();
  const reload = async () => {
    await branch.reload({ include: 'quality-control-classifications' });
    await networkIdle();
  };
  await reload();

  // The owner's list lacks a member that still names the owner.
  const all = branch.qualityControlClassifications.map(({ id }) => ({
    type: 'quality-control-classifications',
    id,
  }));
  const listing = (ids: readonly { id: string }[]) =>
    store.push({
      data: {
        type: 'brokers',
        id: branch.id,
        relationships: { 'quality-control-classifications': { data: [...ids] } },
      },
    } as never);
  listing(all.filter(({ id }) => id !== laborer.id));
  await networkIdle();
  listing(all);

  laborer.remove();
  clock.advance(11 * 60_000);
  await reload();
  expect(store.peek('quality-control-classification', laborer.id)).toBeUndefined();
});

test.each<[string, (classification: RecordOf<'quality-control-classification'>) => unknown]>([
  ['a view', (classification) => autorun(() => classification.broker)()],
  ['a task', (classification) => classification.load('broker')],
  [
    'a list of ids',
    ({ app, brokerId }) => app.use(FindAndLoadMissing).all('broker', brokerId ? [brokerId] : []),
  ],
])('%s reloads a related record that is older than five minutes', async (_, read) => {
  const { demo, store, clock, networkIdle } = await startServices();
  const branch = demo.db.add('brokers', { 'company-name': 'North' });
  const { id } = demo.db.add('quality-control-classifications', { broker: branch });
  const classification = await store.find('quality-control-classification', id);
  const readAfter = async (minutes: number) => {
    const before = demo.requests.length;
    clock.advance(minutes * 60_000);
    await read(classification);
    await networkIdle();
    return [demo.requests.length - before, store.peek('broker', branch.id)?.companyName];
  };

  expect(await readAfter(0)).toEqual([1, 'North']);
  branch.set({ 'company-name': 'South' });
  expect(await readAfter(1)).toEqual([0, 'North']);
  expect(await readAfter(5)).toEqual([1, 'South']);
  branch.remove();
  expect(await readAfter(6)).toEqual([1, undefined]);
});

test('an old list that several parts of a page read is loaded again once', async () => {
  const { demo, store, clock, networkIdle } = await startServices();
  const branch = await store.find('broker', '1');
  await branch.load('qualityControlClassifications');
  const before = demo.requests.length;

  clock.advance(6 * 60_000);
  autorun(() => [branch.qualityControlClassifications, branch.qualityControlClassifications])();
  await networkIdle();

  expect(demo.requests.slice(before)).toHaveLength(1);
});

test('the latest members of a list are read once, however old the list is, and also if they are refused', async () => {
  const { demo, store, clock } = await startServices();
  const row = demo.db.add('brokers', { 'company-name': 'North' });
  const branch = await store.find('broker', row.id);
  const countRequests = async (read: () => PromiseLike<unknown>) => {
    const before = demo.requests.length;
    await read();
    return demo.requests.length - before;
  };
  const loadLatest = () => branch.loadLatest('qualityControlClassifications');

  demo.faults.add({ path: '/quality-control-classifications', status: 403, times: 1 });
  expect(await countRequests(async () => expect(loadLatest()).rejects.toThrow())).toBe(1);
  await branch.load('qualityControlClassifications');

  clock.advance(6 * 60_000);
  const { id } = demo.db.add('quality-control-classifications', { broker: row });
  expect(await countRequests(loadLatest)).toBe(1);
  const again = () => branch.load('qualityControlClassifications');
  expect(await countRequests(again)).toBe(0);
  expect(branch.qualityControlClassifications.map((each) => each.id)).toEqual([id]);

  clock.advance(6 * 60_000);
  demo.faults.add({ path: '/quality-control-classifications', status: 403 });
  expect(await countRequests(loadLatest)).toBe(1);
});

test('a query with the present time in its filter counts as the same query a minute later', async () => {
  const { app, nextRequest } = scriptedStore();
  const ask = async (at: string, ids: string[]) => {
    const load = app.use(QueryAll).perform('book', { filter: { 'read-at-min': at } });
    await (await nextRequest()).respond({ data: ids.map((id) => ({ type: 'books', id })) });
    return load;
  };

  await ask('2026-06-10T15:00:12.345Z', ['1', '2']);
  const again = ask('2026-06-10T15:01:13.456Z', ['1']);
  const rereading = await nextRequest();
  expect(rereading.line).toContain('filter[id]=2');
  await rereading.respond({ data: [] });
  await again;
});

test('a missing plan is looked for among the abandoned ones too, which the server hides otherwise', async () => {
  const { app, demo, store } = await startServices();
  const query = () =>
    app.use(QueryAll).perform('job-production-plan', { filter: { customer: 1, status: 'approved' } });
  const [plan] = await query();

  demo.db.get('job-production-plans', plan?.id ?? '').set({ status: 'abandoned' });
  await query();

  expect(store.peek('job-production-plan', plan?.id)?.status).toBe('abandoned');
  expect(decodeURIComponent(demo.requests.at(-1)?.address ?? '')).toMatch(/filter\[status\]=[^&]*abandoned/);

  // A query for abandoned plans lacks all others, so those are not checked.
  const ids = store.peekAll('job-production-plan').map(({ id }) => id);
  const countBefore = demo.requests.length;
  await app
    .use(QueryAll)
    .perform('job-production-plan', { filter: { id: ids.join(','), status: 'abandoned' } });
  expect(demo.requests).toHaveLength(countBefore + 1);
});

test('a deleted record stays while it has unsaved edits, and an outage only delays its removal', async () => {
  const { demo, store, laborer, operator, query, held } = await start();
  await query();
  const edited = await store.find('quality-control-classification', laborer.id);
  edited.name = 'Flagger';
  laborer.remove();
  operator.remove();

  demo.faults.add({ path: 'filter[id]', drop: true, times: 1 });
  await query();
  expect(held()).toHaveLength(3);

  await query();
  expect(held().map(({ name }) => name)).toEqual(['Flagger', 'Teamster']);

  edited.rollback();
  await query();
  expect(held().map(({ name }) => name)).toEqual(['Teamster']);
});

test('a query for recent changes, or for a single page, checks nothing', async () => {
  const { app, requests, nextRequest } = scriptedStore();
  const books = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });
  const ask = async (query: object, ids: string[]) => {
    const load = app.use(QueryAll).perform('book', query);
    await (await nextRequest()).respond(books(...ids));
    return load;
  };
  const firstPage = { loadSinglePage: true, page: { limit: 3 } };

  const filter = { author: '1' };
  await ask({ filter }, ['1', '2']);
  await ask({ filter: { ...filter, 'updated-at-min': '2026-01-01' } }, ['3']);
  await ask({ filter: { ...filter, 'not-id': ['1', '2', '3'] } }, []);
  await ask(firstPage, ['1', '2', '3']);
  await ask(firstPage, ['4', '1', '2']);
  expect(requests).toEqual([]);
});

test('many missing records are checked 100 at a time', async () => {
  const { app, nextRequest } = scriptedStore();
  const load = app.use(QueryAll).perform('book', { page: { limit: 500 } });
  await (await nextRequest()).respond({ data: idsUpTo(250).map((id) => ({ type: 'books', id })) });
  await load;

  const again = app.use(QueryAll).perform('book', { page: { limit: 500 } });
  await (await nextRequest()).respond({ data: [] });
  const asked: (number | undefined)[] = [];
  while (again.isRunning) {
    const request = await nextRequest();
    asked.push(/filter\[id\]=([^&]*)/.exec(request.line)?.[1]?.split(',').length);
    await request.respond({ data: [] });
  }

  expect(asked).toEqual([100, 100, 50]);
});

test('saving a deleted record says that it was deleted, and removes it from lists', async () => {
  const { held, laborer, operator, query } = await start();
  const first = (await query()).find(({ id }) => id === laborer.id);
  laborer.remove();

  await expect(saveValues(first ?? expect.fail(), { name: 'Labourer' })).rejects.toThrow(
    'Somebody else has deleted this',
  );
  expect(held().map(({ id }) => id)).not.toContain(laborer.id);
  expect(held().map(({ id }) => id)).toContain(operator.id);
});

test('a record that was deleted while the user edits it is removed when the edits are dropped', async () => {
  const { held, laborer, store } = await start();
  const edited = await store.find('quality-control-classification', laborer.id);
  edited.name = 'Labourer';
  laborer.remove();

  await expect(edited.save()).rejects.toThrow('Somebody else has deleted this');
  expect(held()).toContain(edited);
  edited.rollback();
  expect(held()).toEqual([]);
});

test('a record that could not be read stays if a later save succeeds', async () => {
  const { store, nextRequest } = scriptedStore();
  const data = { type: 'books', id: '1', attributes: { title: 'Gravel' } };
  const finding = store.find('book', '1');
  await (await nextRequest()).respond({ data });
  const book = await finding;

  book.title = 'Tar';
  const reload = settled(book.reload());
  await (await nextRequest()).respond({ errors: [{ status: '404' }] }, 404);
  // The 404 may concern a linked record, so the book itself is read.
  await (await nextRequest()).respond({ errors: [{ status: '404' }] }, 404);
  await reload;
  const save = book.save();
  await (await nextRequest()).respond({ data: { ...data, attributes: { title: 'Tar' } } });
  await save;

  expect(store.peekAll('book')).toEqual([book]);
});

test('a record stays if the server repeats another row in its place', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const rows = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });

  for (const responses of [[rows('1', '2', '3')], [rows('1'), rows('2', '2')]]) {
    const load = app.use(QueryAll).perform('book', { filter: { q: 'Roads' } });
    for (const response of responses) await (await nextRequest()).respond(response);
    await load;
  }

  expect(store.peekAll('book').map(({ id }) => id)).toEqual(['1', '2', '3']);
});
