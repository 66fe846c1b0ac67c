import type { Page } from '@playwright/test';
import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

async function pick(page: Page, name: string | RegExp, option: string | RegExp) {
  await page.getByRole('dialog').getByRole('combobox', { name }).click();
  await page.getByRole('option', { name: option }).first().click();
}

async function closeDialogWith(page: Page, label: string) {
  await page.getByRole('dialog').getByRole('button', { name: label, exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

async function addSegment(page: Page, tons: string, rate: string) {
  await page.getByRole('button', { name: 'Add Segment' }).click();
  await page.getByRole('textbox', { name: 'Quantity' }).fill(tons);
  await page.getByRole('textbox', { name: /^Rate/ }).fill(rate);
  await closeDialogWith(page, 'Create');
}

test.use({ timezoneId: 'America/Chicago' });

test('a material, two segments and a pause are kept, and their times follow one another', async ({
  page,
  visit,
  demo,
}) => {
  const plan = demo.db.add('job-production-plans', {
    customer: 1,
    broker: 1,
    'job-site': 1,
    'job-name': 'Depot Lane',
    'job-number': '24-118',
    'start-on': demo.db.calendar.today,
    'start-time': '07:00',
    'time-zone-id': 'America/Chicago',
    'requires-materials': true,
    'requires-trucking': true,
  });
  const site = demo.db.get('material-sites', 1);
  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}/edit`, { as: 'planner' });

  await page.getByRole('button', { name: 'Add Material' }).click();
  await pick(page, 'Material Site', site.text('name'));
  await pick(page, 'Material Type', /./);
  await page.getByRole('textbox', { name: 'Quantity' }).fill('500');
  // The form is sent while the imported cost code is still on its way onto the plan.
  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-cost-codes', delay: 800 });
  await pick(page, 'Default Cost Code', /Tack Coat/);
  await closeDialogWith(page, 'Create');

  await addSegment(page, '300', '150');
  await page.getByRole('button', { name: 'Add Pause' }).click();
  await page.getByRole('textbox', { name: 'Length' }).fill('30');
  await closeDialogWith(page, 'Create');
  await addSegment(page, '200', '200');

  await page.reload();

  const segments = page.getByRole('list', { name: 'Segments' }).getByRole('listitem');
  await expect(page.getByRole('list', { name: 'Materials' })).toContainText(/Tack Coat.*500 ton/);
  await expect(page.getByRole('list', { name: 'Material sites' })).toContainText(site.text('name'));
  await expect(segments).toHaveText([
    /Tack Coat.*7:00 AM to 9:00 AM/,
    /Pause.*9:00 AM to 9:30 AM/,
    /9:30 AM to 10:30 AM/,
  ]);

  await page.getByRole('button', { name: 'More actions for Pause' }).click();
  await page.getByRole('menuitem', { name: 'Move Earlier' }).click();
  await expect(segments).toHaveText([
    /Pause.*7:00 AM to 7:30 AM/,
    /7:30 AM to 9:30 AM/,
    /9:30 AM to 10:30 AM/,
  ]);
});

test('a cost code, a location and its routes are made from within the editors, and materials go only when confirmed', async ({
  page,
  visit,
  demo,
}) => {
  const plan = demo.db
    .where('job-production-plans', { customer: demo.db.get('customers', 1) })
    .find((each) => each.many('material-transactions').length > 0);
  if (!plan) throw new Error('No plan has tickets');

  const newest = page.getByRole('dialog').last();
  const create = async (picker: string, text: string) => {
    await newest.getByRole('combobox', { name: picker }).click();
    await page.keyboard.type(text, { delay: 30 });
    await page.getByRole('option', { name: text }).click();
  };
  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}/edit`, { as: 'planner' });

  await page.getByRole('list', { name: 'Materials' }).getByRole('button').first().click();
  await create('Default cost code', '777');
  await newest.getByRole('button', { name: 'Create' }).click();
  await page.getByRole('button', { name: 'Allocate All' }).click();
  await expect(page.getByText('tickets are charged to this cost code')).toBeVisible();
  await page.getByRole('button', { name: 'Swap Cost Code' }).click();
  await expect(newest.getByRole('group', { name: 'Segments' })).toBeVisible();
  await newest.getByRole('button', { name: 'Swap', exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await closeDialogWith(page, 'Update');
  await expect(page.getByRole('list', { name: 'Segments' })).toContainText('777');
  await expect(page.getByRole('list', { name: 'Cost codes' })).toContainText('777');

  await page.getByRole('list', { name: 'Segments' }).getByRole('button').first().click();
  await create('Location', 'North Gate');
  await page.getByRole('dialog', { name: 'Add Location' }).getByRole('button', { name: 'Create' }).click();
  await page.getByRole('button', { name: 'Estimate' }).click();
  await expect(newest.getByRole('textbox', { name: 'Driving, both ways' })).toHaveValue(/\d/);

  await page.getByRole('tab', { name: 'Routes' }).click();
  const there = page.getByRole('radiogroup', { name: 'To the material site' }).getByRole('radio');
  const back = page.getByRole('radiogroup', { name: 'From the material site' }).getByRole('radio');
  const lines = newest.locator('.leaflet-overlay-pane path');
  await expect(lines).toHaveCount(4);
  await there.last().hover();
  await expect(lines).toHaveCount(5);
  await there.last().click();
  await back.first().click();
  await expect(there).toHaveCount(1);
  await closeDialogWith(page, 'Update');
  await expect(page.getByRole('list', { name: 'Locations' })).toContainText(/North Gate.*Used by a segment/);

  const requiresMaterials = page.getByRole('switch', { name: 'Requires materials' });
  await requiresMaterials.press('Space');
  await page.getByRole('alertdialog').getByRole('button', { name: 'No' }).click();
  await expect(requiresMaterials).toBeChecked();

  await requiresMaterials.press('Space');
  await page.getByRole('button', { name: 'Delete Materials' }).click();
  await expect.poll(() => plan.flag('requires-materials')).toBe(false);
  expect(plan.many('job-production-plan-material-sites')).toEqual([]);
});
