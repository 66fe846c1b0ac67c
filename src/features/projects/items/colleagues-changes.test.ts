import { enteredIn, type Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import type { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { ActualsDraft } from '@features/projects/actuals/actuals-draft';
import { ProjectPhaseCostItemForm } from '@features/projects/cost-items/project-phase-cost-item-form';
import { RevenueItemPriceEstimateForm } from '@features/projects/estimates/revenue-item-price-estimate-form';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';

/** Opens a form on the data as it is now. The returned function saves what the form has changed. */
function openForm(store: Store) {
  const form = {};
  store.showIn(form);
  return (save: () => Flow) => enteredIn(form, () => spawn(store, save));
}

// While a form is open, colleagues change the same records. Saving the form must not undo their changes.

test('a cost item keeps the cost code and the estimate that a colleague has given it meanwhile', async () => {
  const { store, demo } = await startPiece();
  const price = demo.db.all('project-phase-cost-item-price-estimates')[0] as Row;
  const row = price.one('project-phase-cost-item') as Row;
  const code = demo.db.all('cost-codes').find((each) => each !== row.one('cost-code')) as Row;
  const options = { include: 'price-estimates,quantity-estimates,project-phase-revenue-item' };
  const item = await store.find('project-phase-cost-item', row.id, options);
  const phaseItem = await store.find('project-phase-revenue-item', item.projectPhaseRevenueItemId ?? '');
  const form = new ProjectPhaseCostItemForm(phaseItem, price.one('project-estimate-set')?.id, item);
  const submit = openForm(store);
  const isDriver = !form.isRevenueQuantityDriver;

  row.set({ 'cost-code': code });
  price.set({ estimate: { mean: 987 } });
  await store.find('project-phase-cost-item', row.id, { ...options, reload: true });
  form.isRevenueQuantityDriver = isDriver;
  await submit(() => form.save('1'));

  expect(row.get('is-revenue-quantity-driver')).toBe(isDriver);
  expect([row.one('cost-code'), price.get('estimate')]).toEqual([code, { mean: 987 }]);
});

test('a price that a colleague has changed meanwhile is not put back', async () => {
  const { store, demo } = await startPiece();
  const price = demo.db.where('project-revenue-item-price-estimates', { kind: 'explicit' })[0] as Row;
  const id = price.one('project-revenue-item')?.id ?? '';
  const item = await store.find('project-revenue-item', id, { include: 'price-estimates' });
  const form = new RevenueItemPriceEstimateForm(price.one('project-estimate-set')?.id, item);
  const submit = openForm(store);

  price.set({ 'price-per-unit-explicit': 987 });
  await form.model?.reload();
  await submit(() => form.save(item));

  expect(price.number('price-per-unit-explicit')).toBe(987);
});

test('a recorded cost keeps the quantity that a colleague has changed meanwhile', async () => {
  const { app, store, demo } = await startPiece();
  const cost = demo.db
    .all('project-phase-cost-item-actuals')
    .find((each) => each.one('project-phase-revenue-item-actual')) as Row;
  const costActual = await store.find('project-phase-cost-item-actual', cost.id, {
    include: 'project-phase-cost-item,project-phase-revenue-item-actual',
  });
  const { projectPhaseCostItem: costItem, projectPhaseRevenueItemActual: actual } = costActual;
  if (!costItem || !actual) throw new Error('The cost has no item or no actual');
  const draft = new ActualsDraft(app, {
    projectPhaseRevenueItemId: actual.projectPhaseRevenueItemId ?? '',
    plan: undefined,
    actual,
    costItems: [costItem],
    costActuals: [costActual],
  });
  const submit = openForm(store);

  cost.set({ quantity: 987 });
  await costActual.reload();
  for (const row of draft.rows) row.pricePerUnitExplicit = 12;
  await submit(() => draft.save());

  expect([cost.number('quantity'), cost.number('price-per-unit-explicit')]).toEqual([987, 12]);
});
