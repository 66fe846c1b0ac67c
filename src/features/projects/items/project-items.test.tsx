import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { ActualsForm } from '@features/projects/actuals/actuals-form';
import { ActualsTable } from '@features/projects/actuals/actuals-table';
import { CostItemActualSource } from '@features/projects/actuals/cost-item-actual-source';
import { ManualActualsEntry } from '@features/projects/actuals/manual-actuals-entry';
import { ProjectPhaseCostItemForm } from '@features/projects/cost-items/project-phase-cost-item-form';
import { formatDollars } from '@features/projects/figures/figure-formats';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import type { RevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { renderKit } from '@testing/render-kit';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { RevenueItemQuantityEstimateSummary } from './estimate-summaries';

const PROJECT = '/browse/branches/1/projects/1';

type App = Awaited<ReturnType<typeof startApp>>;

const dialog = () => within(screen.getAllByRole('dialog').at(-1) as HTMLElement);
const closed = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

async function click({ user }: App, name: string | RegExp, role = 'button') {
  await user.click((await screen.findAllByRole(role, { name }))[0] as HTMLElement);
}

async function fill({ user }: App, name: string | RegExp, text: string, scope = dialog()) {
  const input = await scope.findByRole('textbox', { name });

  await user.clear(input);
  if (text) await user.paste(text);
}

/** Opens the page of a revenue item whose costs are machines, and which has no actuals yet. */
async function openPatching() {
  const app = await startApp({ as: 'planner' });
  const item = app.demo.db.where('project-revenue-items', { description: 'Pavement Patching' })[0] as Row;
  await app.visit(`${PROJECT}/revenue-items/${item.id}`);
  await screen.findAllByText('Tandem Roller');

  return { app, item, share: item.many('project-phase-revenue-items')[0] as Row };
}

test('a refused estimate keeps the editor open, and a second save makes every record once', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/revenue-items` });
  const { db, faults } = app.demo;
  await screen.findByRole('link', { name: /Pavement Milling/ });

  await click(app, 'New Revenue Item');
  await fill(app, /^Description/, 'Striping');
  await fill(app, "Developer's quantity", '1,500');
  await click(app, /Unit/, 'combobox');
  await app.user.keyboard('Ton');
  await click(app, 'Ton', 'option');
  await fill(app, 'Quantity', '0');
  await fill(app, 'Price per unit', '4');
  await pickOption(app.user, /Phase/, 'New phase…');
  await fill(app, /Phase name/, 'Finish');

  faults.add({
    method: 'POST',
    path: '/v1/project-revenue-item-price-estimates',
    status: 422,
    detail: 'Too cheap',
    times: 1,
  });
  await click(app, 'Create');
  await screen.findByText('Too cheap');
  await click(app, 'Create');
  await screen.findByRole('heading', { name: 'Striping' });

  const items = db.where('project-revenue-items', { description: 'Striping' });
  expect(items).toHaveLength(1);
  expect(items[0]?.many('quantity-estimates').map((row) => row.get('estimate'))).toEqual([{ mean: 1500 }]);
  expect(items[0]?.many('price-estimates')).toHaveLength(1);
  expect(items[0]?.many('project-phase-revenue-items')).toHaveLength(1);
  expect(db.where('project-phases', { name: 'Finish' })).toHaveLength(1);
  await screen.findByText('$4.00');
});

test('a new item gets its price and its phase although the page is left meanwhile', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/revenue-items` });
  await screen.findByRole('link', { name: /Pavement Milling/ });

  await click(app, 'New Revenue Item');
  await fill(app, /^Description/, 'Striping');
  await click(app, /Unit/, 'combobox');
  await app.user.keyboard('Ton');
  await click(app, 'Ton', 'option');
  await fill(app, 'Price per unit', '4');
  await pickOption(app.user, /Phase/, 'Paving');
  const release = app.demo.faults.hold({ method: 'POST', path: '/v1/project-revenue-items' });
  await click(app, 'Create');
  await app.visit(PROJECT);
  release();

  await waitFor(() =>
    expect(
      app.demo.db
        .where('project-revenue-items', { description: 'Striping' })
        .map((item) => [
          item.many('price-estimates').length,
          item.many('project-phase-revenue-items').length,
        ]),
    ).toEqual([[1, 1]]),
  );
});

test('an item that is added before the estimate sets have come asks for no estimates', async () => {
  const app = await startApp({ as: 'planner' });
  const release = app.demo.faults.hold({ path: '/v1/project-estimate-sets' });
  await app.visit(`${PROJECT}/revenue-items`);
  await screen.findByRole('link', { name: /Pavement Milling/ });
  expect(screen.queryAllByText('$0')).toEqual([]);

  await click(app, 'New Revenue Item');
  release();
  await app.networkIdle();

  expect(dialog().getByRole('textbox', { name: /^Description/ })).toBeDefined();
  expect(dialog().queryByRole('textbox', { name: 'Price per unit' })).toBeNull();
});

test('the adder offers what is left, and makes no phase from a name that was given up', async () => {
  const { app, item } = await openPatching();

  await click(app, 'Add to a Phase');
  expect(dialog().getByRole<HTMLInputElement>('textbox', { name: 'Quantity in Bid' }).value).toBe('60');
  await pickOption(app.user, /Phase/, 'New phase…');
  await fill(app, /Phase name/, 'Given up');
  await pickOption(app.user, /Phase/, 'Paving');
  await fill(app, 'Quantity in Bid', '-50');
  await click(app, 'Create');
  await closed();

  const share = item.many('project-phase-revenue-items').at(-1);
  expect(share?.one('project-phase')?.text('name')).toBe('Paving');
  expect(share?.many('quantity-estimates')[0]?.get('estimate')).toEqual({ mean: 50 });
  expect(app.demo.db.where('project-phases', { name: 'Given up' })).toEqual([]);
});

test('an item that a colleague has put in a phase meanwhile is not put there twice', async () => {
  const { app, item } = await openPatching();
  const { db } = app.demo;
  const options = async (name: RegExp) => {
    await app.networkIdle();
    await click(app, name, 'combobox');
    return (await screen.findAllByRole('option')).map(({ textContent }) => textContent);
  };
  const paving = db.where('project-phases', { name: 'Paving' })[0] as Row;
  db.add('project-phase-revenue-items', { 'project-phase': paving, 'project-revenue-item': item });

  await click(app, 'Add to a Phase');
  expect(await options(/^Phase/)).toEqual(['New phase…']);

  const milling = db.where('project-revenue-items', { description: 'Pavement Milling' })[0] as Row;
  await app.visit(`${PROJECT}/phases/${paving.id}`);
  await screen.findByRole('button', { name: 'Add Revenue Item' });
  db.add('project-phase-revenue-items', { 'project-phase': paving, 'project-revenue-item': milling });
  await click(app, 'Add Revenue Item');
  expect(await options(/^Revenue item/)).not.toContainEqual(expect.stringContaining('Pavement Milling'));
});

test('a new phase is listed at once', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/phases` });
  await screen.findByRole('link', { name: 'Paving' });

  await click(app, 'New Phase');
  await fill(app, /Name/, 'Restoration');
  await click(app, 'Create');

  expect(await screen.findByRole('link', { name: 'Restoration' })).toBeDefined();
});

test('a phase is moved up', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/phases` });
  const names = () => screen.getAllByRole('heading', { level: 2 }).map(({ textContent }) => textContent);

  await click(app, 'Move Paving up');
  await waitFor(() => expect(names()).toEqual(['Removal', 'Paving', 'Base']));
});

test('a phase without revenue items is listed, although another page has brought the other phases', async () => {
  const app = await startApp({
    as: 'planner',
    at: `${PROJECT}/revenue-item-planning`,
    prepare: ({ db }) =>
      void db.add('project-phases', { name: 'Inspection', project: db.get('projects', 1) }),
  });
  await screen.findByRole('link', { name: /Pavement Patching/ });

  await app.visit(`${PROJECT}/phases`);
  await screen.findByRole('link', { name: 'Paving' });
  expect(screen.getByRole('link', { name: 'Inspection' })).toBeDefined();
});

test('estimates are entered, worked out from a rate and cleared for each set; bad text sends nothing', async () => {
  const { app, share } = await openPatching();
  const cost = share.many('project-phase-cost-items')[2] as Row;

  await click(app, 'Actions for Tandem Roller');
  await click(app, 'Manage Estimates', 'menuitem');
  const forecast = within(await screen.findByRole('group', { name: 'Forecast' }));

  await fill(app, 'Cost per unit', '1e999', forecast);
  await click(app, 'Save');
  expect(
    app.demo.requests.filter(({ method, address }) => method !== 'GET' && address.includes('estimates')),
  ).toEqual([]);

  await fill(app, 'Cost per unit', '', forecast);
  const quantity = () => forecast.getByRole<HTMLInputElement>('textbox', { name: 'Quantity' }).value;
  await fill(app, 'Production rate', '0', forecast);
  expect(quantity()).toBe('');
  await fill(app, 'Production rate', '3', forecast);
  expect(quantity()).toBe('71.67');
  // The quantity follows the rate, also for another revenue quantity. Without the rate, it is again what it was.
  await fill(app, 'For a revenue quantity of', '430', forecast);
  const bid = within(screen.getByRole('group', { name: 'Bid' }));
  await fill(app, 'Production rate', '12', bid);
  await fill(app, 'Production rate', '', bid);
  await fill(app, 'Cost per unit', '', bid);
  await click(app, 'Save');
  await closed();

  expect(cost.many('price-estimates').length).toBe(0);
  expect(
    cost
      .many('quantity-estimates')
      .map((row) => [row.get('estimate'), row.get('revenue-item-quantity-basis')]),
  ).toEqual([
    [{ mean: 24 }, 170],
    [{ mean: 143.33 }, 430],
  ]);
});

test('a production rate waits for the revenue quantity from which it works out the cost item’s own', async () => {
  const { app, item, share } = await openPatching();
  for (const estimate of [...share.many('quantity-estimates'), ...item.many('quantity-estimates')])
    estimate.remove();
  await app.visit('/about');
  await app.visit(`${PROJECT}/revenue-items/${item.id}`);

  await click(app, 'Add Cost Items');
  const rate = dialog().getByRole('textbox', { name: 'Production rate' });
  expect(rate).toBeDisabled();

  await fill(app, 'For a revenue quantity of', '60');
  await fill(app, 'Production rate', '5');
  expect(dialog().getByRole('textbox', { name: 'Quantity' })).toHaveValue('12');
});

test('a forecast without a quantity of its own scales the one that the bid supplies', async () => {
  const { app, share } = await openPatching();
  const cost = share.many('project-phase-cost-items')[2] as Row;

  await click(app, 'Actions for Tandem Roller');
  await click(app, 'Manage Estimates', 'menuitem');
  await click(app, 'Scale to 215');
  // The best case has the bid's quantities, so there is nothing to scale.
  expect(screen.queryByRole('button', { name: /^(Scale to|Use) / })).toBeNull();
  await click(app, 'Save');
  await closed();

  const saved = cost.many('quantity-estimates').at(-1);
  expect([saved?.get('estimate'), saved?.get('revenue-item-quantity-basis')]).toEqual([{ mean: 30.35 }, 215]);
});

test('a refused estimate keeps the dialog and what was typed in it, and a second save completes it', async () => {
  const { app, item } = await openPatching();
  const faults = { method: 'POST', path: '/v1/project-revenue-item-price-estimates', times: 1 };

  await click(app, 'manage price estimates');
  const bestCase = within(await screen.findByRole('group', { name: 'Best Case' }));
  await app.user.click(bestCase.getByRole('radio', { name: 'Cost multiplier' }));
  await fill(app, 'Multiplier', '1.25', bestCase);
  await fill(app, 'Price per unit', '60', within(screen.getByRole('group', { name: 'Bid' })));

  app.demo.faults.add({ ...faults, status: 422, detail: 'Locked' });
  await click(app, 'Save');
  await screen.findByText('Locked');
  expect(bestCase.getByRole<HTMLInputElement>('textbox', { name: 'Multiplier' }).value).toBe('1.25');

  const release = app.demo.faults.hold({ path: faults.path });
  await app.user.dblClick(screen.getByRole('button', { name: 'Save' }));
  release();
  await closed();

  expect(
    item
      .many('price-estimates')
      .map((row) => [row.get('price-per-unit-explicit'), row.get('cost-multiplier')]),
  ).toEqual([
    [60, null],
    [61, null],
    [null, 1.25],
  ]);
});

test('the other kind of price needs a number, and a look at it leaves the saved price', async () => {
  const { app, item } = await openPatching();
  const prices = () => item.many('price-estimates').map((row) => row.get('price-per-unit-explicit'));
  const before = prices();

  await click(app, 'manage price estimates');
  const bid = within(await screen.findByRole('group', { name: 'Bid' }));
  await app.user.click(bid.getByRole('radio', { name: 'Cost multiplier' }));
  await click(app, 'Save');
  await bid.findByText('required');

  await app.user.click(bid.getByRole('radio', { name: 'Price' }));
  await click(app, 'Save');
  await closed();
  expect(prices()).toEqual(before);
});

test('a changed price also changes the actual costs that have no price of their own', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/revenue-items/1` });
  const actuals = app.demo.db.get('project-phase-cost-items', 1).many('project-phase-cost-item-actuals');

  await click(app, 'Actions for Trucking');
  await click(app, 'Manage Estimates', 'menuitem');
  await fill(app, 'Cost per unit', '95', within(await screen.findByRole('group', { name: 'Bid' })));
  await click(app, 'Save');
  await closed();

  const cost = formatDollars(sumBy(actuals, (actual) => actual.number('cost-amount')));
  await within(screen.getByRole('row', { name: /^Trucking/ })).findByText(cost);
});

test("an item's page shows what was earned until now, although another page had loaded the amounts before", async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/profit-estimates` });
  const [actual] = app.demo.db.all('project-phase-revenue-item-actuals');
  await screen.findByRole('table', { name: 'Profit by revenue item' });

  actual?.set({ quantity: 100_000 });
  await app.visit(`${PROJECT}/revenue-items/1`);
  const item = app.demo.db.get('project-revenue-items', 1);
  const actuals = item.many('project-phase-revenue-items.project-phase-revenue-item-actuals');

  await screen.findByText(formatCurrency(sumBy(actuals, (row) => row.number('revenue-amount'))));
});

test("what a phase has earned leaves an item's page once the phase's share belongs to another item", async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/revenue-items/1` });

  await click(app, 'Edit');
  await pickOption(app.user, /Revenue item/, /Aggregate Base/);
  await click(app, 'Update');

  // Its revenue, its cost and its profit.
  await waitFor(() => expect(screen.getAllByText('$0.00')).toHaveLength(3));
});

test("an item's estimates can be taken out of one set", async () => {
  const { app, share } = await openPatching();

  await click(app, 'Actions for Tandem Roller');
  await click(app, 'Manage Estimates', 'menuitem');
  const bid = within(await screen.findByRole('group', { name: 'Bid' }));
  await app.user.click(bid.getByRole('button', { name: /Remove from this set|Delete/ }));
  await app.user.click(await bid.findByRole('button', { name: 'Confirm Delete' }));

  await waitFor(() =>
    expect(bid.getByRole<HTMLInputElement>('textbox', { name: 'Quantity' }).value).toBe(''),
  );
  const cost = share.many('project-phase-cost-items')[2] as Row;
  expect([...cost.many('price-estimates'), ...cost.many('quantity-estimates')]).toEqual([]);
});

test('the quantities of an item and of its share in a phase are entered for each set', async () => {
  const { app } = await openPatching();

  for (const header of screen.getAllByRole('button', { name: 'manage quantity estimates' })) {
    await app.user.click(header);
    await screen.findByRole('group', { name: 'Forecast' });
    await click(app, 'Cancel');
    await closed();
  }
});

test('whoever removes an item from a phase reads how many of its cost items are deleted, too', async () => {
  const { app, share } = await openPatching();
  const { length } = share.many('project-phase-cost-items');

  await click(app, 'Edit');
  await click(app, 'Remove from Phase');
  await click(app, `Remove with ${length} cost items`);
  await closed();
  expect(app.demo.db.all('project-phase-revenue-items')).not.toContain(share);
});

test('a share of no quantity is a dash', () => {
  const entry = {
    project_revenue_item_quantity_estimate_estimate: { mean: 0 },
    project_phase_revenue_item_estimates: [
      { project_phase_revenue_item_quantity_estimate_estimate: { mean: 40 } },
    ],
  } as unknown as RevenueItemEstimates;
  renderKit(<RevenueItemQuantityEstimateSummary entry={entry} unitOfMeasure={null} />);

  expect(screen.getByText('- (40) dist')).toBeDefined();
});

test('a change of the classification alone is saved', async () => {
  const { app, share } = await openPatching();

  await click(app, 'Actions for Tandem Roller');
  await click(app, 'Edit Cost Item', 'menuitem');
  await pickOption(app.user, /Cost classification/, 'Skid Steer (Machine Costs)');
  await click(app, 'Update');
  await closed();

  expect(share.many('project-phase-cost-items')[2]?.one('project-cost-classification')?.text('name')).toBe(
    'Skid Steer',
  );
});

test('a cost item that gets another classification is counted in its unit, unless another was chosen', async () => {
  const { store, demo } = await startPiece();
  const form = new ProjectPhaseCostItemForm(await store.find('project-phase-revenue-item', '1'), '1');
  const classificationIn = async (unit: string) =>
    (
      await store.find(
        'project-cost-classification',
        demo.db.add('project-cost-classifications', { 'default-unit-of-measure': unit }).id,
      )
    ).id;
  const [tons, hours] = [await classificationIn('1'), await classificationIn('2')];

  form.setClassification(tons);
  form.setClassification(hours);
  expect(form.unitOfMeasureId).toBe('2');

  form.unitOfMeasureId = '3';
  form.setClassification(tons);
  expect(form.unitOfMeasureId).toBe('3');
});

test('a refused cost item makes its new classification only once', async () => {
  const { store, demo } = await startPiece();
  const form = new ProjectPhaseCostItemForm(await store.find('project-phase-revenue-item', '1'), '1');
  const save = () => spawn(store, () => form.save('1'));

  form.nameNewClassification('Flagging');
  form.unitOfMeasureId = '1';
  form.priceEstimateForm.mean = 40;
  demo.faults.add({
    method: 'POST',
    path: '/v1/project-phase-cost-items',
    status: 422,
    detail: 'No',
    times: 1,
  });
  await expect(Promise.resolve(save())).rejects.toThrow('No');
  await save();

  const created = demo.db.where('project-cost-classifications', { name: 'Flagging' });
  expect(created).toHaveLength(1);
  expect(demo.db.all('project-phase-cost-items').at(-1)?.one('project-cost-classification')).toBe(created[0]);
  expect(demo.db.all('project-phase-cost-items').at(-1)?.many('price-estimates')).toHaveLength(1);
});

test('a cost item that cannot be deleted, because a colleague has recorded its costs, keeps its estimates', async () => {
  const { store, demo } = await startPiece();
  const price = demo.db.all('project-phase-cost-item-price-estimates')[0] as Row;
  const row = price.one('project-phase-cost-item') as Row;
  const set = price.one('project-estimate-set');
  const means = () =>
    ['price-estimates', 'quantity-estimates'].map((name) =>
      row
        .many(name)
        .find((each) => each.one('project-estimate-set') === set)
        ?.get('estimate'),
    );
  const before = means();
  const costItem = await store.find('project-phase-cost-item', row.id, {
    include: 'price-estimates,quantity-estimates,project-phase-revenue-item',
  });
  const form = new ProjectPhaseCostItemForm(
    await store.find('project-phase-revenue-item', costItem.projectPhaseRevenueItemId ?? ''),
    set?.id,
    costItem,
  );
  demo.faults.add({
    method: 'DELETE',
    path: '/v1/project-phase-cost-items',
    status: 422,
    detail: 'Has costs',
  });

  await expect(Promise.resolve(spawn(store, () => form.destroy()))).rejects.toThrow('Has costs');
  expect(means()).toEqual(before);
});

test('each cost item shows once in a tree of three levels', async () => {
  await openPatching();

  await waitFor(() =>
    expect(
      within(screen.getAllByRole('table', { name: 'Cost items' })[0] as HTMLElement)
        .getAllByRole('row')
        .map((row) => row.firstChild?.textContent?.trim()),
    ).toEqual([
      'Cost Item',
      'Machine Costs',
      'Equipment',
      'Compaction',
      'Tandem Roller Rollers',
      'Plate Compactor Compaction',
      'Skid Steer Equipment',
      'Total',
    ]),
  );
});

test('the recorded costs can be narrowed to a resource; a root stands for all beneath it', async () => {
  const app = await startApp({
    as: 'planner',
    at: `${PROJECT}/cost-item-checksum`,
    prepare({ db }) {
      const [patching] = db.where('project-revenue-items', { description: 'Pavement Patching' });
      const share = { 'project-phase-revenue-item': patching?.many('project-phase-revenue-items')[0] };
      const revenue = db.add('project-phase-revenue-item-actuals', { ...share, quantity: 10 });

      for (const item of revenue.many('project-phase-revenue-item.project-phase-cost-items'))
        db.add('project-phase-cost-item-actuals', {
          'project-phase-cost-item': item,
          'project-phase-revenue-item-actual': revenue,
          quantity: 2,
        });
    },
  });
  await screen.findAllByText(/Skid Steer/);

  await pickOption(app.user, 'Resource', 'Compaction (Equipment)');
  await waitFor(() => expect(screen.queryByText(/Tandem Roller/)).toBeNull());
  expect(screen.getAllByText(/Plate Compactor/)).not.toEqual([]);

  await pickOption(app.user, 'Resource', 'Equipment');
  expect(await screen.findAllByText(/Tandem Roller/)).not.toEqual([]);
});

test('the costs show although it cannot be read what has been produced', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const item = demo.db.where('project-revenue-items', { description: 'Pavement Patching' })[0] as Row;
  demo.faults.add({
    path: /project-phase-revenue-items\/\d+\/project-phase-revenue-item-actuals/,
    status: 500,
  });

  await visit(`${PROJECT}/revenue-items/${item.id}`);
  await screen.findAllByRole('table', { name: 'Cost items' });
});

test('the expected costs follow what a colleague has entered as produced since the list of phases was loaded', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: `${PROJECT}/phases` });
  const item = demo.db.where('project-revenue-items', { description: 'Pavement Patching' })[0] as Row;
  const [share] = item.many('project-phase-revenue-items');
  await screen.findAllByText(/Pavement Patching/);

  demo.db.add('project-phase-revenue-item-actuals', { 'project-phase-revenue-item': share, quantity: 100 });
  await visit(`${PROJECT}/phases/${share?.one('project-phase')?.id}/revenue-items/${share?.id}`);

  expect(await screen.findAllByText('$4,913')).not.toEqual([]);
});

test("an actual follows its plan's day, also if a colleague has moved a plan that another page had loaded", async () => {
  const { store, demo, show } = await startPiece();
  const plan = demo.db.where('job-production-plans', { project: 1 })[0] as Row;
  await store.find('job-production-plan', plan.id);
  plan.set({ 'start-on': '2030-02-05' });

  show(<ActualsForm projectPhaseRevenueItemId="1" jobProductionPlanId={plan.id} />);

  expect(await screen.findByDisplayValue('2030-02-05')).toBeVisible();
});

test('a cost row is repeated; a count that cannot be is refused or changes nothing', async () => {
  const { app } = await openPatching();
  const rows = () => screen.getAllByRole('textbox', { name: 'Skid Steer quantity' }).length;
  async function repeat(count: string) {
    const [menu] = screen.getAllByRole('button', { name: 'Actions for Skid Steer' }).slice(-rows());
    await app.user.click(menu as HTMLElement);
    await click(app, 'Repeat', 'menuitem');
    await fill(app, 'Rows in all', count);
    await app.user.click(dialog().getByRole('button', { name: 'Repeat' }));
  }

  await click(app, 'Manage Actuals');
  await click(app, 'New Actual');
  await fill(app, 'Skid Steer quantity', '2');
  await repeat('3');
  expect(rows()).toBe(3);

  await repeat('-4');
  expect(rows()).toBe(3);

  await repeat('101');
  await screen.findByText('At most 100 rows');
  expect(rows()).toBe(3);
});

test('actuals survive a refused row, a cost without a quantity is an error, and the amounts follow', async () => {
  const { app, share } = await openPatching();
  const costs = () => share.many('project-phase-revenue-item-actuals.project-phase-cost-item-actuals');

  await click(app, 'Manage Actuals');
  await click(app, 'New Actual');
  await fill(app, 'Quantity produced', '100');
  await fill(app, 'Skid Steer quantity', '2');
  await fill(app, 'Tandem Roller quantity', '3');
  app.demo.faults.add({
    method: 'POST',
    path: '/v1/project-phase-cost-item-actuals',
    status: 422,
    detail: 'Closed',
    times: 1,
  });
  await click(app, 'Save');
  await screen.findByText('Closed');
  await click(app, 'Save');
  await closed();

  expect(share.many('project-phase-revenue-item-actuals')).toHaveLength(1);
  expect(costs()).toHaveLength(2);
  await screen.findByText('$5,015.00');

  await click(app, /^Edit the actual/);
  await fill(app, 'Skid Steer quantity', '');
  await click(app, 'Save');
  await screen.findByText('Must be present');

  await app.user.click(dialog().getByRole('button', { name: 'Actions for Skid Steer' }));
  await click(app, 'Remove', 'menuitem');
  await fill(app, 'Skid Steer price', '1250');
  await click(app, 'Save');
  await screen.findByText('Must be present');

  await fill(app, 'Skid Steer price', '');
  await click(app, 'Save');
  await closed();
  expect(costs().map((row) => row.number('quantity'))).toEqual([3]);
});

test('the costs of a deleted actual no longer count', async () => {
  const { app } = await openPatching();
  const total = () =>
    within(screen.getAllByRole('table', { name: 'Cost items' })[0] as HTMLElement)
      .getAllByRole('row')
      .at(-1)?.textContent;
  const before = total();

  await click(app, 'Manage Actuals');
  await click(app, 'New Actual');
  await fill(app, 'Quantity produced', '100');
  await fill(app, 'Skid Steer quantity', '2');
  await click(app, 'Save');
  await closed();
  expect(total()).not.toBe(before);

  const actuals = within(screen.getByRole('region', { name: 'Actuals' }));
  await app.user.click(actuals.getByRole('button', { name: /^Delete/ }));
  await app.user.click(await actuals.findByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(total()).toBe(before));
});

test('a source link that failed to load is tried again', async () => {
  const { store, demo, show, user, networkIdle } = await startPiece();
  const row = demo.db
    .all('project-phase-cost-item-actuals')
    .find((each) => each.one('cost-code-allocation')?.type.includes('time-sheet'));
  show(<CostItemActualSource actual={await store.find('project-phase-cost-item-actual', row?.id ?? '')} />);

  demo.faults.add({ method: 'GET', status: 500, times: 1 });
  await user.hover(screen.getByRole('button', { name: 'Load Link' }));
  await networkIdle();
  await user.click(await screen.findByRole('button', { name: /failed/ }));

  expect(await screen.findByText(/\(Time Sheet\)/)).toBeDefined();
});

test("a plan's actuals are entered on its page, with the plan's date and link", async () => {
  const { store, demo, show, user } = await startPiece();
  const link = demo.db
    .all('job-production-plan-project-phase-revenue-items')
    .find((row) => row.many('project-phase-revenue-item-actuals').length === 0) as Row;
  const plan = link.one('job-production-plan') as Row;
  const item = await store.find('job-production-plan-project-phase-revenue-item', link.id, {
    include: 'project-phase-revenue-item.project-phase-cost-items',
  });
  show(<ManualActualsEntry item={item} jobProductionPlanId={plan.id} />);

  await user.type(await screen.findByRole('textbox', { name: 'Labor quantity' }), '8{Enter}');
  await screen.findByText('Actuals saved');

  expect(link.many('project-phase-revenue-item-actuals').map((row) => row.text('revenue-date'))).toEqual([
    plan.text('start-on'),
  ]);
  expect(link.many('project-phase-cost-item-actuals').map((row) => row.number('quantity'))).toEqual([8]);
});

test("a customer's list leads into its own perspective, compares margins and offers no new project", async () => {
  const { user } = await startApp({ as: 'customer', at: '/browse/branches/1/customers/1/projects' });
  const list = await screen.findByRole('list', { name: 'Projects' });

  expect(within(list).getAllByRole('link')[0]?.getAttribute('href')).toMatch(/customers\/1\/projects\/\d+$/);
  expect(screen.queryByRole('link', { name: 'New Project' })).toBeNull();

  await user.click(screen.getByRole('switch', { name: 'Margin matrix' }));
  expect(await screen.findByRole('heading', { name: 'Margin Matrix' })).toBeDefined();
});

test('margins name the projects that they cover, until all have been loaded', async () => {
  const { user } = await startApp({
    at: '/browse/branches/1/projects?jobStartOnMin=&jobStartOnMax=&isShowingMarginMatrix=true',
    prepare({ db }) {
      for (let number = 0; number < 15; number++) db.add('projects', { name: `Zeta ${number}`, broker: 1 });
    },
  });

  await screen.findByText('The margins are those of the 15 projects loaded so far.');
  await user.click(screen.getByRole('button', { name: 'Load All' }));
  await waitFor(() => expect(screen.queryByText(/loaded so far/)).toBeNull());
});

test('materials of a site are added only once some are chosen, and each once, although one was refused', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECT}/resources` });
  const { db, faults } = app.demo;
  const materials = () => db.get('projects', 1).many('project-material-types.material-type');
  const before = materials();
  const site = db
    .all('material-sites')
    .find((each) => each.many('supply-material-types').filter((type) => !before.includes(type)).length > 1);

  await click(app, 'Add Materials');
  await click(app, 'Create');
  expect(await screen.findAllByText(/Material Type must be present/)).not.toEqual([]);

  await pickOption(app.user, /Material site/, new RegExp(site?.text('name') ?? ''));
  await click(app, /Material types/, 'combobox');
  for (const index of [0, 1])
    await app.user.click((await screen.findAllByRole('option'))[index] as HTMLElement);
  await app.user.keyboard('{Escape}');

  faults.add({ method: 'POST', status: 422, detail: 'Unknown', times: 1 });
  await click(app, 'Create');
  await screen.findByText('Unknown');
  await click(app, 'Create');
  await closed();

  const added = materials().filter((type) => !before.includes(type));
  expect(new Set(added).size).toBe(2);
  expect(materials()).toHaveLength(before.length + 2);
  expect(added.every((type) => site?.many('supply-material-types').includes(type))).toBe(true);
});

test("somebody outside the branch sees the actuals' quantities, but no prices or costs", async () => {
  const { store, show } = await startPiece({ as: 'driver' });
  const actual = await store.find('project-phase-cost-item-actual', '1', {
    include: 'project-phase-cost-item',
  });
  show(
    <ActualsTable
      label="Costs"
      costItems={compact([actual.projectPhaseCostItem])}
      costItemActuals={[actual]}
    />,
  );

  const table = await screen.findByRole('table', { name: 'Costs' });
  expect(table.textContent).toContain(String(actual.quantity));
  expect(table.textContent).not.toMatch(/\$|Total/);
});
