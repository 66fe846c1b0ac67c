import { spawn } from '@core/tasks/spawn';
import { QueryAll } from '@data/loading/query-all';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { loadPlanTenders } from './load-plan-tenders';

test('tenders load five plans at a time, and without the truckers’ for one who may not see them', async () => {
  const { app, demo, store } = await startServices();
  const queryAll = app.use(QueryAll);
  const rows = demo.db.all('job-production-plans').slice(0, 12);
  const before = demo.requests.length;

  const ids = rows.map(({ id }) => id);
  const plans = await spawn(queryAll, () => loadPlanTenders(queryAll, ids, false));

  expect(demo.requests.length - before).toBe(3);
  expect(plans.map(({ id }) => id)).toEqual(
    rows.filter((row) => ['approved', 'complete'].includes(row.text('status'))).map(({ id }) => id),
  );
  expect(store.peekAll('customer-tender')).not.toHaveLength(0);
  expect(store.peekAll('broker-tender')).toHaveLength(0);
});
