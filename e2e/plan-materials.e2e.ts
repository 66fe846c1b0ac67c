import type { Page } from '@playwright/test';
import { expect, test } from './harness/test';

async function pick(page: Page, name: string | RegExp, option: string | RegExp) {
  await page.getByRole('dialog').getByRole('combobox', { name }).click();
  await page.getByRole('option', { name: option }).first().click();
}

async function save(page: Page) {
  await page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

async function addSegment(page: Page, tons: string, rate: string) {
  await page.getByRole('button', { name: 'Add Segment' }).click();
  await page.getByRole('textbox', { name: 'Quantity' }).fill(tons);
  await page.getByRole('textbox', { name: /^Rate/ }).fill(rate);
  await save(page);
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
  await pick(page, 'Default Cost Code', /Tack Coat/);
  await expect(page.getByRole('combobox', { name: 'Default Cost Code' })).toContainText('430');
  await save(page);

  await addSegment(page, '300', '150');
  await page.getByRole('button', { name: 'Add Pause' }).click();
  await page.getByRole('textbox', { name: 'Length' }).fill('30');
  await save(page);
  await addSegment(page, '200', '200');

  await page.reload();

  const segments = page.getByRole('list', { name: 'Segments' }).getByRole('listitem');
  await expect(page.getByRole('list', { name: 'Materials' })).toContainText('500 ton');
  await expect(page.getByRole('list', { name: 'Material sites' })).toContainText(site.text('name'));
  await expect(segments).toHaveText([
    /Tack Coat.*7:00 AM – 9:00 AM/,
    /Pause.*9:00 AM – 9:30 AM/,
    /9:30 AM – 10:30 AM/,
  ]);

  await page.getByRole('button', { name: 'More actions for Pause' }).click();
  await page.getByRole('menuitem', { name: 'Move Earlier' }).click();
  await expect(segments).toHaveText([/Pause.*7:00 AM – 7:30 AM/, /7:30 AM – 9:30 AM/, /9:30 AM – 10:30 AM/]);
});
