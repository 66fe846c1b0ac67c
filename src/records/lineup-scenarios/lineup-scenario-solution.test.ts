import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a solution averages its assignments, and has no average without any', async () => {
  const { store } = await startServices();
  const assignments = [0, 30, 15].map((cost, id) => ({
    lineup_job_schedule_shift_id: id,
    trucker_id: 1,
    cost,
  }));

  expect(store.create('lineup-scenario-solution', { assignments })).toMatchObject({
    averageCostPerAssignment: 15,
    zeroCostAssignments: [assignments[0]],
  });
  expect(store.create('lineup-scenario-solution')).toMatchObject({
    averageCostPerAssignment: null,
    hasAssignments: false,
  });
});

test('a finished generator is still busy while one of its solutions is being solved', async () => {
  const { store } = await startServices();
  const generator = store.create('lineup-scenario-generator', { completedAt: new Date(0) });
  const solution = store.create('lineup-scenario-solution', {
    lineupScenario: store.create('lineup-scenario', { generator }),
  });
  expect(generator.isSolving).toBe(false);
  expect(generator.isSolvingChild).toBe(true);

  solution.solvedAt = new Date(0);
  expect(generator.isSolvingChild).toBe(false);
});
