import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { getTenderActionModelNameFromNewStatus } from './tender-action';
import { BUYER_MOVES, SELLER_MOVES } from './tender-statuses';

test('every move that a side is offered has its action', () => {
  const statuses = [...Object.values(BUYER_MOVES), ...Object.values(SELLER_MOVES)].flat();

  expect(statuses.filter((status) => !getTenderActionModelNameFromNewStatus(status))).toEqual([]);
  expect(getTenderActionModelNameFromNewStatus('sourced')).toBeUndefined();
});

test('only a return needs a comment', async () => {
  const { store } = await startServices();
  const tender = store.create('broker-tender');

  expect(store.create('tender-rejection', { tender }).validations.isValid).toBe(true);
  expect(store.create('tender-return', { tender }).validations.isValid).toBe(false);
  expect(store.create('tender-return', { tender, comment: 'Truck is down' }).validations.isValid).toBe(true);
});

test.each([
  [[], undefined],
  [[[true], ['done']], true],
  [[[true], [false, 'No rate']], false],
])('a re-rate with the results %j is successful: %s', async (results, expected) => {
  const { store } = await startServices();

  expect(store.create('tender-re-rate', { results }).isSuccessful).toBe(expected);
});

test('a tender goes as "tenders" in its own save and in a rate update, and by its kind in any other link', async () => {
  const { store, demo } = await startServices();
  const tender = await store.find('broker-tender', demo.db.all('broker-tenders')[0]?.id ?? '');
  const linkAs = (type: string) => ({ relationships: { tender: { data: { type, id: tender.id } } } });

  demo.faults.add({ method: 'POST', status: 422 });
  tender.sellerFinancialContactId = '1';
  await tender.save();
  await expect(store.create('tender-rate-update', { tender }).save()).rejects.toBeDefined();
  await expect(store.create('tender-rejection', { tender }).save()).rejects.toBeDefined();

  expect(demo.requests.slice(-3).map(({ body }) => body)).toMatchObject([
    { data: { type: 'tenders' } },
    { data: linkAs('tenders') },
    { data: linkAs('broker-tenders') },
  ]);
});
