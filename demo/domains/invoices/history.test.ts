import { BATCH_STATUSES } from '@records/invoices/invoice';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { addHistory } from '../reports/add-history';

test('the history has invoices in every batch status, and direct ones', async () => {
  const { store } = await startServices({ prepare: ({ db }) => addHistory(db) });
  const found = async (filter: object) =>
    (await store.query('invoice', { filter, page: { limit: 1 } })).length;

  for (const status of BATCH_STATUSES)
    expect([status, await found({ 'batch-status': `brokers|1|${status}` })]).toEqual([status, 1]);
  expect(await found({ customer: 1, 'is-management-service-type': true })).toBe(1);
});
