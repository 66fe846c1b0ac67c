import { foremenOf } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

const PLANS = '/browse/branches/1/customers/1/job-production-plans';

async function choose(page: Page, name: string | RegExp, option: string | RegExp = /./) {
  await page.getByRole('combobox', { name }).last().click();
  await page.getByRole('option', { name: option }).first().click();
}

async function closeDialogWith(page: Page, label: string) {
  await page.getByRole('dialog').getByRole('button', { name: label }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test.use({ geolocation: { latitude: 41.75, longitude: -88.25 }, permissions: ['geolocation'] });

test('notes, a reference, the job site start and an alarm are stored', async ({ page, visit, demo }) => {
  const plan = addPlan(demo.db.get('job-sites', 1), { 'start-on': demo.db.calendar.day(60) });
  await visit(`${PLANS}/${plan.id}/edit`, { as: 'planner' });

  await page.getByRole('textbox', { name: 'Notes', exact: true }).fill('Gate code 4471');
  await page.keyboard.press('Shift+Enter');
  await expect.poll(() => plan.text('notes')).toBe('Gate code 4471');

  await page.getByRole('button', { name: 'Add Reference' }).click();
  await page.getByRole('textbox', { name: 'Key' }).fill('PO_number');
  await page.getByRole('textbox', { name: 'Value' }).fill('88-1');
  await closeDialogWith(page, 'Save');
  expect(plan.get('reference-data')).toEqual({ PO_number: '88-1' });

  await page.getByRole('button', { name: 'Set', exact: true }).click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Time' }).fill('09:15');
  await closeDialogWith(page, 'Update');
  await expect(page.getByRole('group', { name: 'Job site start' })).toContainText('9:15 AM');

  await page.getByRole('button', { name: 'Add Alarm' }).click();
  await choose(page, 'Shortcut', /^End of/);
  await closeDialogWith(page, 'Create');
  await page.getByRole('button', { name: 'Edit alarm' }).click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Tons' }).fill('250');
  await closeDialogWith(page, 'Update');

  await page.reload();
  await expect(page.getByRole('list', { name: 'Alarms' }).getByRole('listitem')).toHaveText([/250 tons/]);
});

test('a crew gets a foreman, a credential, the names of an earlier day and its places', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const source = db.get('job-production-plans', 1).set({ 'job-name': 'Alder Loop' });
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': db.calendar.day(60),
    'is-managing-crew-requirements': true,
  });
  const operator = source
    .many('labor-requirements')
    .find((each) => each.one('resource-classification')?.text('name') === 'Operator');
  const open = db.add('labor-requirements', {
    'job-production-plan': plan,
    'resource-classification': operator?.one('resource-classification'),
  });
  const foreman = foremenOf(db.get('customers', 1))[0]?.text('name') ?? '';
  await visit(`${PLANS}/${plan.id}/edit`, { as: 'planner' });

  await page.getByRole('combobox', { name: 'Foreman', exact: true }).click();
  await page.keyboard.type(foreman, { delay: 30 });
  await page.getByRole('option', { name: foreman }).click();
  await expect(page.getByText(`On the crew: ${foreman}`)).toBeVisible();

  await page.getByRole('button', { name: 'Details of Operator' }).click();
  await choose(page, 'Required credentials');
  await expect.poll(() => open.many('crew-requirement-credential-classifications').length).toBe(1);

  await page.getByRole('button', { name: 'Copy from Another Plan' }).click();
  await page.getByRole('radio', { name: 'Search' }).click();
  await page.getByRole('searchbox', { name: 'Job name or number' }).fill('Alder Loop');
  await page.getByRole('button', { name: 'Alder Loop' }).click();
  await page.getByRole('radio', { name: 'Fill Open Ones' }).click();
  await page.getByRole('button', { name: 'Assign 1 Requirement' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(open.one('resource')?.id).toBe(operator?.one('resource')?.id);

  await page.getByRole('button', { name: 'Inbound and outbound coordinates' }).click();
  await page.getByRole('textbox', { name: 'Inbound coordinates' }).fill('41.5, -88.5');
  await page.getByRole('button', { name: 'Use Current Location for Outbound' }).click();
  await expect
    .poll(() =>
      ['inbound', 'outbound'].map((way) => Number(plan.get(`explicit-crew-requirement-${way}-latitude`))),
    )
    .toEqual([41.5, 41.75]);
});

test('on a phone, the section that a link opens is in view in the strip', async ({ page, visit }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await visit(`${PLANS}/1/edit?s=crew_and_equipment`, { as: 'planner' });

  await expect(page.getByRole('button', { name: 'Crew and Equipment' })).toBeInViewport();
});
