import { expect, test } from 'vitest';
import { planningInputs, productions } from './past-plans';

const row = {
  plan: 12,
  date: '2030-05-01',
  job_name: 'Elm Street',
  job_number: '24-7',
  planner_name: 'Ann',
  cycle_minutes_decile_avg: 66,
  segment_net_productive_cycle_minutes_min_avg: 60,
  production_hours_sum: 10,
  tons_sum: 900,
  goal_tons_sum: 1000,
  goal_production_hours_sum: 8,
  goal_production_hours_avg: 8,
};

test('a plan is placed by how far it missed, in percent', () => {
  expect(planningInputs([row])).toMatchObject([
    { name: '#12 - Elm Street', cycleTimeDelta: 10, productionRateDelta: -28, actualProductionRate: 90 },
  ]);
  expect(productions([row])).toMatchObject([{ tonsDelta: -10, productionHrsDelta: 25 }]);
});

test.each([
  ['no job number', { job_number: null }, 0, 0],
  ['0 tons in 0 hours', { tons_sum: 0, production_hours_sum: 0 }, 0, 1],
  ['0 planned cycle minutes', { segment_net_productive_cycle_minutes_min_avg: 0 }, 0, 1],
  ['0 tons of 0 planned', { tons_sum: 0, goal_tons_sum: 0 }, 0, 0],
  ['no tons yet', { tons_sum: null }, 0, 0],
])('a plan with %s has no point that cannot be drawn', (_, values, inputs, outputs) => {
  expect(planningInputs([{ ...row, ...values }])).toHaveLength(inputs);
  expect(productions([{ ...row, ...values }])).toHaveLength(outputs);
});
