import type { Locator, Page } from '@playwright/test';
import { openFromSidebar } from './harness/open-from-sidebar';
import { expect, test } from './harness/test';

const BRANCH = '/browse/branches/1';

/** The last dialog that was opened, and its fields. */
function dialogOf(page: Page) {
  const dialog = page.getByRole('dialog').last();

  return {
    dialog,
    fill: (name: string, text: string, scope: Locator = dialog) =>
      scope.getByRole('textbox', { name, exact: true }).fill(text),
    pick: async (select: string, text: string, option: string, scope: Locator = dialog) => {
      await scope.getByRole('combobox', { name: select }).click();
      await expect(page.getByRole('option').first()).toBeVisible();
      await page.keyboard.type(text);
      await page.getByRole('option', { name: option, exact: true }).click();
    },
    press: (name: string) => dialog.getByRole('button', { name, exact: true }).click(),
  };
}

test('a project is estimated from its bid to its forecast, and every figure follows', async ({
  page,
  visit,
  demo,
}) => {
  const { dialog, fill, pick, press } = dialogOf(page);
  const body = page.locator('main');
  const sidebar = (name: string) => page.getByRole('link', { name, exact: true }).first().click();
  const taken = demo.db.get('projects', 1).text('number');

  await visit(`${BRANCH}/projects`, { as: 'planner' });
  await page.getByRole('link', { name: 'New Project' }).click();
  await fill('Name', 'Quarry Road', body);
  await body.getByRole('combobox', { name: 'Developer' }).click();
  await expect(page.getByRole('option').first()).toBeVisible();
  await page.keyboard.type('Quarry Township');
  await page.getByRole('option', { name: /Quarry Township/ }).click();
  await press('Create');
  await expect(dialog).toBeHidden();

  // The number belongs to another developer's project, until that developer is chosen.
  await fill('Number', taken, body);
  await pick('Developer', 'Riverbend', 'Riverbend County Highway Department', body);
  await page.getByText('Use it all the same').click();
  await pick('Developer', 'Quarry', 'Quarry Township', body);
  await body.getByRole('button', { name: 'Create' }).click();
  await expect(page.getByRole('heading', { name: 'Quarry Road' })).toBeVisible();

  await sidebar('Revenue Items');
  await page.getByRole('button', { name: 'New Revenue Item' }).click();
  await fill('Description', 'Shoulder Stone');
  await fill("Developer's quantity", '1,000');
  await pick('Unit', 'Ton', 'Ton');
  await fill('Price per unit', '30');
  await pick('Phase', '', 'New phase…');
  await fill('Phase name', 'Shoulders');
  await dialog.getByText("Estimate the developer's whole quantity").click();
  await press('Create');

  await page.getByRole('button', { name: 'Add Cost Items' }).click();
  await dialog.getByRole('button', { name: 'Add Another' }).click();
  for (const [index, name] of ['Material', 'Trucking'].entries()) {
    const row = dialog.getByRole('group', { name: `Cost item ${index + 1}` });

    await pick('Cost classification', name, `${name} (Direct Costs)`, row);
    await fill('Cost per unit', '12', row);
    await fill('Quantity', '1000', row);
  }
  await press('Create');
  await expect(page.getByRole('row', { name: /Total/ })).toContainText('$24,000');
  await expect(page.getByText('20%', { exact: true })).toBeVisible();

  await sidebar('Estimate Sets');
  await page.getByRole('button', { name: 'New Estimate Set' }).click();
  await fill('Name', 'Rail Delivery');
  await pick('Backed by', 'Bid', 'Bid');
  await press('Create');
  await expect(page.getByRole('row', { name: /Rail Delivery/ })).toContainText('$6,000');

  await sidebar('Revenue Items');
  await page.getByRole('link', { name: 'Shoulder Stone' }).click();
  await page.getByRole('button', { name: 'Actions for Material' }).click();
  await page.getByRole('menuitem', { name: 'Manage Estimates' }).click();
  const railDelivery = dialog.getByRole('group', { name: 'Rail Delivery' });
  await fill('Cost per unit', '10.50', railDelivery);

  // A slow server that refuses the price at first.
  const prices = { method: 'POST', path: '/v1/project-phase-cost-item-price-estimates', times: 1 };
  demo.faults.add({ ...prices, delay: 300, status: 422, detail: 'Prices are being revised' });
  await press('Save');
  await expect(dialog.getByText('Prices are being revised')).toBeVisible();
  await expect(railDelivery.getByRole('textbox', { name: 'Cost per unit' })).toHaveValue(/^10\.50?$/);
  await press('Save');
  await expect(dialog).toBeHidden();
  expect(
    demo.db
      .all('project-phase-cost-item-price-estimates')
      .filter((price) => price.one('project-estimate-set')?.text('name') === 'Rail Delivery'),
  ).toHaveLength(1);

  // 1,000 tons of stone at 1.50 less.
  await sidebar('Estimate Sets');
  await expect(page.getByRole('row', { name: /Rail Delivery/ })).toContainText('$7,500');
  await page.getByRole('link', { name: 'Compare' }).click();
  const drivers = page.getByRole('list', { name: 'Key drivers of Rail Delivery' });
  await expect(drivers.getByRole('listitem')).toHaveCount(1);
  await expect(drivers).toContainText('Material');
  await expect(drivers).toContainText('$1,500');
  await expect(page.getByRole('table', { name: 'Variance of Shoulders' })).toContainText('$10,500');

  await openFromSidebar(page, 'Reports', 'Revenue Item Summary');
  await pick('Estimate set', 'Rail', 'Rail Delivery', body);
  await expect(page.getByRole('row', { name: /Shoulder Stone/ })).toContainText('$22,500');
});

const dollarsIn = (text: string | null) => Number(text?.replaceAll(/[^\d.-]/g, ''));

test('a week is planned without its weekend, and what was done on a day reaches the margins', async ({
  page,
  visit,
  demo,
}) => {
  const { dialog, fill, press } = dialogOf(page);
  const matrixRequests = () =>
    demo.requests.filter(({ address }) => address.includes('project-margin-matrix')).length;

  await visit(`${BRANCH}/projects/1/revenue-item-planning`, { as: 'planner' });
  await page.getByRole('button', { name: 'Plan Pavement Patching on Jun 12' }).click();
  await dialog.getByRole('radio', { name: 'New plan' }).click();
  await dialog
    .getByRole('button', { name: / · Orchard/ })
    .first()
    .click();
  await fill('Share of the bid', '50');
  await dialog.getByText('Plan several days').click();
  await fill('Last day', '2026-06-16');
  await expect(dialog.getByLabel('Days to plan')).toHaveText(
    '3 plans: Fri, Jun 12; Mon, Jun 15 (a second plan); Tue, Jun 16',
  );

  // A slow server that refuses one of the days.
  demo.faults.add({ method: 'POST', delay: 300, times: 4 });
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-duplications',
    status: 422,
    detail: 'Not today',
    times: 1,
  });
  await press('Create');
  await expect(dialog.getByText('Fri, Jun 12: Not today')).toBeVisible();
  await press('Create');
  await expect(dialog).toBeHidden();
  await expect(page.getByRole('textbox', { name: /^Planned quantity/ }).last()).toHaveValue('85');

  await page.getByRole('link', { name: 'Plans', exact: true }).first().click();
  for (const day of ['Jun 12', 'Jun 15', 'Jun 16'])
    await expect(page.getByRole('heading', { name: new RegExp(day) })).toBeVisible();

  const patching = demo.db.where('project-revenue-items', { description: 'Pavement Patching' })[0];
  const [planItem] =
    patching?.many('project-phase-revenue-items.job-production-plan-project-phase-revenue-items') ?? [];
  expect(
    planItem?.many('project-phase-revenue-item.job-production-plan-project-phase-revenue-items'),
  ).toHaveLength(3);

  // The project's page must show the dispatcher's entry on a plan's page without a reload.
  const plan = planItem?.one('job-production-plan');
  const actualRevenue = page.getByRole('definition').filter({ hasText: '$' }).first();
  await visit(`${BRANCH}/projects/1`, { as: 'operations' });
  await expect(actualRevenue).toBeVisible();
  const before = dollarsIn(await actualRevenue.textContent());

  await visit(`${BRANCH}/customers/${plan?.one('customer')?.id}/job-production-plans/${plan?.id}`);
  await page.getByRole('button', { name: 'Financials' }).click();
  await page.getByRole('radio', { name: 'Actual', exact: true }).click();
  await page.getByRole('button', { name: 'Enter Actuals' }).click();
  await page.getByRole('textbox', { name: 'Quantity produced' }).fill('100');
  await page.getByRole('textbox', { name: 'Skid Steer quantity' }).fill('2');
  await page.getByRole('form', { name: 'Actuals' }).getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Actuals saved')).toBeVisible();

  await visit(`${BRANCH}/projects/1`);
  await expect(async () => {
    expect(dollarsIn(await actualRevenue.textContent())).toBe(before + 100 * 58);
  }).toPass();

  await openFromSidebar(page, 'Reports', 'Cost Item Actuals');
  await page.getByRole('button', { name: 'Load Link' }).first().hover();
  await expect(page.getByRole('link', { name: /\((Time Sheet|Time Card|Ticket)\)/ }).first()).toBeVisible();

  await openFromSidebar(page, 'Reports', 'Margin Matrix');
  await page.getByRole('button', { name: /^Forecast against Bid/ }).click({ timeout: 30_000 });
  await expect(page.getByRole('table', { name: 'Margins by revenue item' })).toContainText(
    'Pavement Patching',
  );

  await page.getByRole('link', { name: 'Overview' }).first().click();
  const asked = matrixRequests();
  await page.waitForTimeout(1000);
  expect(matrixRequests()).toBe(asked);
});

test('customers and developers stay among their own pages, and an administrator keeps the classifications', async ({
  page,
  visit,
}) => {
  const { dialog, fill, press } = dialogOf(page);

  for (const [as, organization] of [
    ['customer', 'customers/1'],
    ['developer', 'developers/1'],
  ] as const) {
    await visit(`${BRANCH}/${organization}/projects`, { as });
    await page.getByRole('list', { name: 'Projects' }).getByRole('link').first().click();
    await expect(page.getByText('Details')).toBeVisible();
    await expect(page.getByText('Actual revenue')).toBeHidden();
    await expect(page.getByRole('link', { name: 'Edit' })).toHaveCount(as === 'customer' ? 0 : 1);

    for (const link of await page.getByRole('link', { name: /Phases|Estimate Sets|Revenue Items/ }).all())
      expect(await link.getAttribute('href')).toContain(`/${organization}/projects/`);

    await visit(`${BRANCH}/${organization}/projects/1/revenue-items/1`);
    await page.getByRole('button', { name: 'Manage Actuals' }).click();
    const actuals = page.getByRole('region', { name: 'Actuals' });
    await expect(actuals.getByText(/ tons$/).first()).toBeVisible();
    await expect(actuals).not.toContainText('$');
  }

  await visit('/browse/admin/project-cost-classifications', { as: 'admin' });
  await page.getByRole('button', { name: 'New Classification' }).click();
  await fill('Name', 'Permits');
  await dialog.getByRole('button', { name: 'Add Sub-classification' }).click();
  await fill('Sub-classification 1', 'Lane Closure');
  await press('Create');
  await expect(page.getByRole('row', { name: /Lane Closure/ })).toBeVisible();

  await page.getByRole('searchbox', { name: 'Name or ID' }).fill('lane');
  await expect(page.getByRole('row', { name: /Machine Costs/ })).toBeHidden();
  await page.reload();
  await expect(page.getByRole('row', { name: /Permits/ })).toBeVisible();
  await expect(page.getByRole('row', { name: /Lane Closure/ })).toBeVisible();
});
