import { Owner } from '@core/services/owner';
import { buildCompany } from '@demo/engine/company';
import { seed } from '@demo/engine/seed';
import { idsUpTo } from '@testing/library-server';
import * as sampleRecords from '@testing/sample-records';
import { startServices } from '@testing/start-services';
import { when } from 'mobx';
import { expect, test } from 'vitest';
import { pagedModelTask } from '../paging/paged-model-task';
import { Fetch } from '../persistence/fetch';
import { QueryAll } from './query-all';

const COUNT = 130;

const company = buildCompany(
  [
    { type: 'users', attributes: ['email-address'] },
    { type: 'genres', attributes: ['name'] },
  ],
  [
    seed('genres', [], ({ db }) => {
      db.add('users', { 'email-address': 'admin@example.com' });
      for (const id of idsUpTo(COUNT)) db.add('genres', { name: id.padStart(3, '0') });
    }),
  ],
);

test('every record arrives exactly once while the demo server responds with 503 to some pages', async () => {
  const { app, store, demo } = await startServices({ company });
  store.catalog.register(Object.values(sampleRecords));

  const failOnce = (offset: number) =>
    demo.faults.add({ path: new RegExp(`offset]=${offset}$`), status: 503, times: 1 });

  [0, 18, 50].forEach(failOnce);
  const list = pagedModelTask(new Owner(app), 'genre', () => ({ sort: 'name' }));

  list.start();
  await list.wait();

  while (list.hasMore) {
    list.loadMore();
    await when(() => !list.isRunning);
  }

  expect(list.records.map(({ id }) => id)).toEqual(idsUpTo(COUNT));
  expect(demo.requests.filter(({ status }) => status === 503)).toHaveLength(3);

  failOnce(99);
  const all = await app.use(QueryAll).perform('genre', { sort: 'name' });

  expect(all.map(({ id }) => id)).toEqual(idsUpTo(COUNT));
  expect(await app.use(Fetch).idsForFilter('genre', {})).toEqual(idsUpTo(COUNT));
});
