import { productionOf } from '@features/reports/daily-performance/production';
import { expect, test } from 'vitest';
import { filteredRows, type ProgressFilters } from './progress';

const ALL: ProgressFilters = {
  planner: null,
  customer: null,
  materials: [],
  businessUnits: [],
  productionRate: null,
  progress: null,
  jobNameOrNumberQuery: '',
};

const rows = [
  { job_name: 'Elm Street', job_number: '24-7', tons_sum: 95, goal_tons_sum: 100, business_unit: 3 },
  { job_name: 'Oak Lot', job_number: 'K-9', tons_sum: 96, goal_tons_sum: 100 },
  { job_name: 'Ash Way', job_number: null, tons_sum: 99.6, goal_tons_sum: 100, production_hours_sum: 12 },
  { job_name: 'Idle', job_number: null, tons_sum: 0, goal_tons_sum: 0, goal_production_hours_sum: 0 },
].map((row) => ({
  production_hours_sum: 10,
  goal_production_hours_sum: 10,
  material_type_ultimate_parent_qualified_names: row.job_name === 'Idle' ? null : 'Aggregate,Soil',
  ...row,
}));

test.each<[string, Partial<ProgressFilters>, string[]]>([
  ['a rate of exactly 95% is neither high nor low', { productionRate: 'high_production_rate' }, ['Oak Lot']],
  ['a plan without goal hours has no rate', { productionRate: 'low_production_rate' }, ['Ash Way']],
  ['progress counts in whole percents', { progress: 'complete' }, ['Ash Way']],
  [
    'one shared material is enough',
    { materials: ['Soil', 'Millings'] },
    ['Elm Street', 'Oak Lot', 'Ash Way'],
  ],
  ['ids match as text', { businessUnits: ['3'] }, ['Elm Street']],
  [
    'two letters search for nothing',
    { jobNameOrNumberQuery: 'el' },
    ['Elm Street', 'Oak Lot', 'Ash Way', 'Idle'],
  ],
  ['letter case does not matter', { jobNameOrNumberQuery: 'ELM' }, ['Elm Street']],
])('%s', (_, chosen, names) => {
  expect(filteredRows(rows, { ...ALL, ...chosen }).map((row) => row.job_name)).toEqual(names);
});

test('the tons of a plan without a goal do not count towards the goals of the others', () => {
  const [half] = rows.map((row) => ({ ...row, tons_sum: 50 }));
  const inLoads = { tons_sum: 700, goal_tons_sum: 0, production_hours_sum: 5, goal_production_hours_sum: 8 };

  expect(productionOf([half ?? {}, inLoads])).toMatchObject({
    tons: 750,
    hours: 15,
    goalShare: 0.5,
    goalTonsPerHour: 10,
  });
});
