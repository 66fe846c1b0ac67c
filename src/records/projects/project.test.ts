import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  ['1250.5', 1250.5],
  ['0.0', 0],
  [0, null],
  ['', null],
  [undefined, null],
])('an actual amount of %j reads as %j', async (amount, expected) => {
  const { store } = await startServices();
  const [project] = store.push(
    { data: { type: 'projects', id: '9', meta: { actual_revenue_amount: amount } } },
    'project',
  );

  expect(project?.actualRevenueAmount).toBe(expected);
});

test('an unset explicit setting stays apart from false, and inherits', async () => {
  const { store } = await startServices();
  const project = await store
    .create('project', { name: 'Elm Street', developerId: '1', estimatorId: '2' })
    .save({ include: 'estimator' });
  expect(project).toMatchObject({
    isPrevailingWageExplicit: null,
    isPrevailingWage: true,
    isInactiveExplicitLabel: 'Automatic',
  });
  expect(project.estimator?.id).toBe('2');

  project.isPrevailingWageExplicit = false;
  await project.save();
  expect(project.isPrevailingWage).toBe(false);
});

test('a margin scenario totals its entries, whatever it carries itself', async () => {
  const { store } = await startServices();
  const entries = [
    { id: 1, project_revenue_item_id: 1, revenue_amount: '100.5', profit_amount: 20 },
    { id: 2, project_revenue_item_id: 1, revenue_amount: 200 },
  ];
  const actual = { kind: 'actual', revenue_amount: 1, project_phase_revenue_items: entries } as const;
  const matrix = store.create('project-margin-matrix', { scenarios: [actual, { kind: 'bid_estimate' }] });

  expect(matrix.scenario('actual')).toMatchObject({
    revenue_amount: 300.5,
    profit_amount: 20,
    cost_amount: 280.5,
  });
  expect(matrix.scenario('actual')?.profit_margin).toBeCloseTo(0.0666, 4);
  expect(matrix.scenario('bid_estimate')).toMatchObject({ revenue_amount: 0, profit_margin: NaN });
  expect(matrix.scenario('possible_estimate')).toBeUndefined();
  expect(store.create('project-margin-matrix').isReady).toBe(false);
});

test("a plan's cost code takes the project's wording once that is loaded", async () => {
  const { store, demo } = await startServices();
  const row = demo.db.get('job-production-plans', 1).one('job-production-plan-cost-codes');
  demo.db
    .where('project-cost-codes', { project: 1, 'cost-code': row?.one('cost-code') })[0]
    ?.set({ 'explicit-cost-code-description': 'Leveling' });

  const code = await store.find('job-production-plan-cost-code', row?.id ?? '', {
    include: 'job-production-plan,cost-code',
  });
  expect(code.costCodeDescription).toBe('Binder Course');

  await store.query('project-cost-code', { filter: { project: '1' } });
  expect([code.costCodeDescription, code.projectCostCode?.costCodeLabel]).toEqual([
    'Leveling',
    '410: Leveling',
  ]);
});

test("a plan's booking sums its actuals, which are priced at the bid", async () => {
  const { store, demo } = await startServices();
  const row = demo.db.get('project-phase-revenue-item-actuals', 1).set({ quantity: 100 });
  const id = row.one('job-production-plan-project-phase-revenue-item')?.id ?? '';

  const booking = await store.find('job-production-plan-project-phase-revenue-item', id, {
    include: 'project-phase-revenue-item-actuals',
  });

  expect(booking.actualQuantity).toBe(100);
  expect(booking.projectPhaseRevenueItemActuals[0]?.revenueAmount).toBe(2400);
});
