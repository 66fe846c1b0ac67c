import { addPlan } from '@demo/domains/plans/add-plan';
import { expect, test } from '../harness/test';

const PLANS = '/browse/branches/1/customers/1/job-production-plans';

test("a planner has a plan's machine brought in from a new pin, and adds a plan on the board", async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const site = db.get('job-sites', 1);
  const plan = addPlan(site, { 'start-on': db.calendar.day(60), 'is-managing-crew-requirements': true });
  const need = db.add('equipment-requirements', {
    'job-production-plan': plan,
    'resource-classification': db.get('equipments', 1).one('equipment-classification'),
    resource: db.get('equipments', 1),
  });

  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).click();
    await page.getByRole('option', { name: option }).first().click();
  };

  await visit(`${PLANS}/${plan.id}/edit?s=crew_and_equipment`, { as: 'planner' });
  await page.getByRole('button', { name: 'Details of Paver' }).click();
  await page.getByRole('button', { name: 'Add Inbound Move' }).click();

  await choose('Pick up at', 'Drop a new pin');
  const pin = page.getByRole('dialog', { name: 'New Location' });
  await pin.getByRole('textbox', { name: 'Name' }).fill('North Lot');
  await pin.locator('.leaflet-container').click();
  await expect(pin.getByTitle('Pin')).toBeVisible();
  await pin.getByRole('button', { name: 'Create' }).click();

  await choose('Drop at', site.text('name'));
  await expect(page.getByRole('combobox', { name: 'Drop at' })).toContainText(site.text('name'));
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByText(`Inbound: North Lot to ${site.text('name')}`)).toBeVisible();
  expect(need.one('inbound-movement-requirement.equipment')?.id).toBe('1');

  await visit(`${PLANS}/schedule`);
  await page
    .getByRole('button', { name: /^New plan on/ })
    .first()
    .click();
  await page.getByRole('textbox', { name: 'Job name' }).fill('Curb Repair');
  await choose('Job site', site.text('name'));
  await page.getByRole('button', { name: 'Create Plan' }).click();
  await expect(page.getByText('Curb Repair').first()).toBeVisible();
});
