// What this client holds after a colleague has changed it, and the same question has been asked again.
import { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import { settled } from '@core/tasks/waits';
import type { Row } from '@demo/database/row';
import { idsUpTo } from '@testing/library-server';
import { scriptedStore } from '@testing/scripted-store';
import { startServices } from '@testing/start-services';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';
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
  '%s lets go of what is gone or elsewhere, at one request',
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

test('what was created here is missed too, though no response has brought it', async () => {
  const { demo, store, branch, query, held } = await start();
  await query();

  const created = await store
    .create('quality-control-classification', { name: 'Flagger', brokerId: branch.id })
    .save();
  demo.db.get('quality-control-classifications', created.id).remove();
  await query();

  expect(held().map(({ name }) => name)).toEqual(['Laborer', 'Operator', 'Teamster']);
});

test('what was created here during a load is missing from its response, but is not gone', async () => {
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

test('a question for one owner misses what another question brought', async () => {
  const { app, laborer, query, held } = await start();
  await app.use(QueryAll).byIds('quality-control-classification', [laborer.id]);
  laborer.remove();
  await query();

  expect(held().map(({ name }) => name)).toEqual(['Operator', 'Teamster']);
});

test('a question for a customer misses nothing of the branch that has the same id', async () => {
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

/** Books of the first author, or whichever else the question names. */
function startAsking() {
  const { app, store, nextRequest } = scriptedStore();
  const ask = (filter: Filter) => app.use(QueryAll).perform('book', { filter });
  const respond = async (ids: readonly string[]) => {
    const author = { data: { type: 'authors', id: '1' } };
    const data = ids.map((id) => ({ type: 'books', id, relationships: { author } }));
    await (await nextRequest()).respond({ data });
  };

  return { store, nextRequest, ask, respond };
}

type Filter = Record<string, string>;

test.each<[string, Filter, Filter]>([
  ['the same question', { status: 'draft' }, { status: 'draft' }],
  ['one for the same owners in another order', { author: '1,2' }, { author: '2,1' }],
])(
  'what a load brought is missed by the next one although it was cut short: %s',
  async (_, first, second) => {
    const { store, nextRequest, ask, respond } = startAsking();

    // As when a row that has just come begins a load of its own.
    const load = ask(first);
    const stop = autorun(() => store.peekAll('book').length > 0 && load.cancel());
    await respond(['1', '2']);
    stop();
    expect(load.isCancelled).toBe(true);

    const again = ask(second);
    await respond(['1']);
    expect((await nextRequest()).line).toContain('filter[id]=2');
    again.cancel();
  },
);

test('a question for fewer owners misses what it brought for more, and only once', async () => {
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

test('a record that came only with others stays although it may not be read by itself, and a listed one leaves', async () => {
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

test('a member that came back to its owner after a dispute, and was then deleted, leaves ten minutes later', async () => {
  const { store, branch, laborer, networkIdle, clock } = await start();
  const reload = async () => {
    await branch.reload({ include: 'quality-control-classifications' });
    await networkIdle();
  };
  await reload();

  // The list passes over a member that still names its owner.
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
])('%s asks anew after five minutes for what it fetched because it was missing', async (_, read) => {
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

test('a question that names the present moment is the same one a minute later', async () => {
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

test('a plan that was abandoned is asked for as such, since the server hides it otherwise', async () => {
  const { app, demo, store } = await startServices();
  const query = () =>
    app.use(QueryAll).perform('job-production-plan', { filter: { customer: 1, status: 'approved' } });
  const [plan] = await query();

  demo.db.get('job-production-plans', plan?.id ?? '').set({ status: 'abandoned' });
  await query();

  expect(store.peek('job-production-plan', plan?.id)?.status).toBe('abandoned');
  expect(decodeURIComponent(demo.requests.at(-1)?.address ?? '')).toMatch(/filter\[status\]=[^&]*abandoned/);

  // Of those that are not abandoned, a question for the abandoned ones says nothing.
  const ids = store.peekAll('job-production-plan').map(({ id }) => id);
  const countBefore = demo.requests.length;
  await app
    .use(QueryAll)
    .perform('job-production-plan', { filter: { id: ids.join(','), status: 'abandoned' } });
  expect(demo.requests).toHaveLength(countBefore + 1);
});

test('unsaved edits stay until they are dropped, and an outage is made up for', async () => {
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

test('a question for changes or for one page says nothing of what has left', async () => {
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

test('many are asked for in addresses that a server accepts', async () => {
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

test('a save of what a colleague has deleted says so, and what lists it follows', async () => {
  const { held, laborer, operator, query } = await start();
  const first = (await query()).find(({ id }) => id === laborer.id);
  laborer.remove();

  await expect(saveValues(first ?? expect.fail(), { name: 'Labourer' })).rejects.toThrow(
    'Somebody else has deleted this',
  );
  expect(held().map(({ id }) => id)).not.toContain(laborer.id);
  expect(held().map(({ id }) => id)).toContain(operator.id);
});

test('what a colleague has deleted while it was edited in a form goes once the edits are given up', async () => {
  const { held, laborer, store } = await start();
  const edited = await store.find('quality-control-classification', laborer.id);
  edited.name = 'Labourer';
  laborer.remove();

  await expect(edited.save()).rejects.toThrow('Somebody else has deleted this');
  expect(held()).toContain(edited);
  edited.rollback();
  expect(held()).toEqual([]);
});

test('one that could not be read while it was edited stays once it has been saved', async () => {
  const { store, nextRequest } = scriptedStore();
  const data = { type: 'books', id: '1', attributes: { title: 'Gravel' } };
  const finding = store.find('book', '1');
  await (await nextRequest()).respond({ data });
  const book = await finding;

  book.title = 'Tar';
  const reload = settled(book.reload());
  await (await nextRequest()).respond({ errors: [{ status: '404' }] }, 404);
  // It may have been said of a linked record, so the book itself is asked for.
  await (await nextRequest()).respond({ errors: [{ status: '404' }] }, 404);
  await reload;
  const save = book.save();
  await (await nextRequest()).respond({ data: { ...data, attributes: { title: 'Tar' } } });
  await save;

  expect(store.peekAll('book')).toEqual([book]);
});

test('a server that repeats a row in place of another has not deleted that one', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const rows = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'books', id })) });

  for (const responses of [[rows('1', '2', '3')], [rows('1'), rows('2', '2')]]) {
    const load = app.use(QueryAll).perform('book', { filter: { q: 'Roads' } });
    for (const response of responses) await (await nextRequest()).respond(response);
    await load;
  }

  expect(store.peekAll('book').map(({ id }) => id)).toEqual(['1', '2', '3']);
});
