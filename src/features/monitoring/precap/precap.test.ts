import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { GROUPINGS } from './groupings';

test('what a plan lacks falls into a group of its own, and its window is that of its own zone', async () => {
  const { store } = await startServices();
  const plan = store.create('precap.job-production-plan', {
    startAt: new Date('2030-05-15T08:00Z'),
    timeZoneId: CHICAGO,
  });
  const row = store.create('precap.job-production-plan-material-type', { jobProductionPlan: plan });

  expect(plan.window).toBe('night');
  expect([row.project, row.projectManager, row.planner].map(({ label }) => label)).toEqual([
    'Unknown',
    'Unknown',
    'Unknown',
  ]);
  expect(new Set([row.project, row.projectManager, row.planner]).size).toBe(3);
  expect(GROUPINGS.materialSupplier.name(row)).toBeUndefined();
  expect(GROUPINGS.foremen.name(row)).toBe('Without a foreman');
});
