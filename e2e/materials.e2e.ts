import type { Page } from '@playwright/test';
import { hurry } from './harness/hurry';
import { expect, test } from './harness/test';

const SUPPLIERS = '/browse/branches/1/material-suppliers';

const textbox = (page: Page, name: string | RegExp) => page.getByRole('textbox', { name }).first();
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function pick(page: Page, select: string, option: RegExp) {
  await page.getByRole('combobox', { name: select, exact: true }).click();
  await page.getByRole('option', { name: option }).first().click();
}

async function enterAddress(page: Page, address: string) {
  await page.getByRole('combobox', { name: 'Address' }).fill(address);
  await page.keyboard.press('Tab');
}

test('a planner keeps a supplier, its site and its mixes; a planned type stays available; a portable plant moves', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  await visit(`${SUPPLIERS}/new`, { as: 'planner' });
  await textbox(page, 'Name').fill('Heron Sand & Gravel');
  await press(page, 'Save');
  await expect(page).toHaveURL(/material-suppliers\/\d+$/);
  const supplier = `${SUPPLIERS}/${db.where('material-suppliers', { name: 'Heron Sand & Gravel' })[0]?.id}`;

  await visit(`${supplier}/material-sites/new`);
  await textbox(page, 'Name').fill('Heron Pit');
  await enterAddress(page, '1200 Quarry Road');
  await press(page, 'Save');
  await expect(page.getByRole('heading', { name: 'Heron Pit' })).toBeVisible();

  await visit(`${supplier}/material-types/new`);
  await textbox(page, 'Name').fill('Heron Blend');
  await press(page, 'Create');
  await expect(page.getByRole('heading', { name: 'Heron Blend' })).toBeVisible();

  await press(page, 'New Mix Design');
  await textbox(page, 'Description').fill('Season blend');
  await pick(page, 'Add a component', /^Concrete/);
  await pick(page, 'Add a component', /^Aggregate/);
  await page.getByLabel('Concrete', { exact: true }).fill('1,060');
  await press(page, 'Enter Aggregate as a percentage');
  await page.getByLabel('Aggregate', { exact: true }).fill('12.5');
  await press(page, 'Create');
  await expect(page.getByText('Season blend')).toBeVisible();
  await page.reload();
  await expect(page.getByRole('list', { name: 'Components' })).toContainText(/Aggregate\s*132\.5/);

  const planned = db
    .all('job-production-plan-material-types')
    .find(
      (each) =>
        each.one('material-type.material-supplier')?.id === '1' &&
        each.one('job-production-plan')?.text('status') === 'approved' &&
        each.one('job-production-plan')?.text('start-on') === db.calendar.today,
    );
  await visit(`${SUPPLIERS}/1/material-types/${planned?.one('material-type')?.id}`);
  await press(page, 'Add Days');
  await press(page, 'Create');
  await expect(page.getByRole('list', { name: 'Plans in the way' })).toBeVisible();
  await press(page, 'Cancel');

  const plant = db.where('material-sites', { name: 'Kestrel Portable Plant' })[0]?.id;
  await visit(`${SUPPLIERS}/1/material-sites/${plant}/portable-sites`);
  await press(page, 'Move to a New Location');
  await textbox(page, 'Name').fill('Quarry Road Lot');
  await enterAddress(page, '1200 Quarry Road');
  await press(page, 'Move');
  const producing = page.getByRole('listitem').filter({ hasText: 'Producing' });
  await expect(producing).toHaveCount(1);
  await expect(producing).toContainText('Quarry Road Lot');
  await expect
    .poll(() => db.where('material-sites', { name: 'Quarry Road Lot' })[0]?.flag('is-productive'))
    .toBe(true);
  await page.reload();
  await expect(producing).toContainText('Quarry Road Lot');
});

test('an estimate leads to a forecast from its level, and leaving the dashboard stops its requests', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const [binder] = db.where('material-types', { name: 'PG 64-22' });
  const asked = () => demo.requests.filter(({ address }) => address.includes('/v1/inventory-')).length;

  await page.addInitScript(hurry, { 5000: 300 });
  await visit(`${SUPPLIERS}/1/inventory-estimate-dashboard?materialTypeId=${binder?.id}`, { as: 'supplier' });
  await expect(page.getByText('Nobody has estimated this stock yet')).toBeVisible();
  await expect.poll(asked).toBeGreaterThan(6);

  await page.getByRole('link', { name: 'Inventory Estimator' }).last().click();
  await press(page, 'New Estimate');
  const askedBefore = asked();
  await pick(page, 'Material site', /North Aurora/);
  await textbox(page, 'Tons').fill('1,060');
  await textbox(page, 'Description').fill('Tank gauge');
  expect(asked()).toBe(askedBefore);
  await press(page, 'Create');
  await expect(page.getByText('1,060 tons')).toBeVisible();

  await page.goBack();
  await expect(page.getByText('The forecast is being worked out')).toBeVisible();
  await expect(page.getByRole('figure', { name: 'Stock at North Aurora Asphalt Plant' })).toBeVisible();
  const movements = page.getByRole('slider', { name: /Movements/ });
  for (const key of ['Home', 'ArrowRight', 'Enter']) await movements.press(key);
  await expect(page.getByRole('list', { name: 'Dispatched trucks' })).toBeVisible();
  await expect(page.getByText('Trucks on the road')).toBeVisible();
  expect(db.where('inventory-changes', { 'material-type': binder })).toHaveLength(1);
  expect(db.where('inventory-changes', { 'material-type': binder })[0]?.get('starting-amount-tons')).toBe(
    1060,
  );
});
