import { DEMO_USERS } from '@demo/demo-users';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { expect, test } from '../harness/test';

test.use({
  viewport: { width: 390, height: 844 },
  geolocation: { latitude: 41.9, longitude: -88.3 },
  permissions: ['geolocation'],
});

test('a driver works a whole shift without leaving the day, and finds all of it after a reload', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const shift = liveShiftOf(db);
  const plan = livePlanOf(db);
  plan.one('customer')?.set({ 'allow-drivers-create-incidents': true });
  db.add('labor-requirements', {
    'job-production-plan': plan,
    'resource-classification': 1,
    resource: db.add('laborers', {
      user: DEMO_USERS.driver.id,
      organization: plan.one('customer'),
      'labor-classification': 1,
    }),
  });
  for (const done of ['service-events', 'current-driver-assignment-acknowledgements'])
    for (const row of shift.many(done)) row.remove();

  const card = page.getByRole('article', { name: /Collector Road/ });
  const dialog = page.getByRole('dialog');
  const step = (name: string) => card.getByRole('button', { name, exact: true });

  await visit(`/now?start-on=${demo.db.calendar.dayOf(shift.text('start-at'))}`, { as: 'driver' });
  await expect(step('Check In')).toBeInViewport({ ratio: 1 });
  await step('Acknowledge').click();
  await expect(step('Acknowledge')).toBeHidden();

  await step('Check In').click();
  await dialog.getByRole('button', { name: 'Check In' }).dblclick();

  await step('New Ticket').click();
  await dialog.getByRole('combobox', { name: 'Material type' }).click();
  await page.getByRole('option').first().click();
  await dialog.getByLabel('Quantity').fill('21.4');
  await dialog.getByLabel('Ticket number').fill('88123');
  const chooser = page.waitForEvent('filechooser');
  await dialog.getByRole('button', { name: 'Add Photo' }).click();
  await (
    await chooser
  ).setFiles({ name: 'ticket.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await dialog.getByRole('button', { name: 'Submit Ticket' }).click();
  await expect(dialog).toBeHidden();

  await page.getByRole('textbox', { name: 'Comment' }).fill('New photo is on its way.');
  await page.getByRole('button', { name: 'Add Comment' }).click();

  await page.getByRole('button', { name: 'Add Readings' }).click();
  await dialog.getByLabel('Odometer', { exact: true }).fill('999000');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toBeHidden();

  await step('Check Out').click();
  await dialog.getByRole('button', { name: 'Create' }).click();
  await step('Submit Time Card').click();
  await expect(card.getByText('Card submitted')).toBeVisible();

  await page.getByRole('button', { name: 'Confirm Assignment' }).click();
  await expect(page.getByText('Confirmed', { exact: true }).first()).toBeVisible();

  await card.getByRole('button', { name: 'Incidents', exact: true }).click();
  await step('Report an Incident').click();
  await dialog.getByRole('combobox', { name: 'Type' }).click();
  await page.getByRole('option').first().click();
  await dialog.getByRole('button', { name: 'Create' }).click();
  await expect(dialog).toBeHidden();

  await page.reload();
  await expect(card.getByText('Card submitted')).toBeVisible();
  await step('Show All').click();
  await expect(card.getByText('88123 · 21.40 tons')).toBeVisible();
  await expect(page.getByText('New photo is on its way.')).toBeVisible();
  await expect(page.getByText('999,000 mi')).toBeVisible();
  expect(shift.many('service-events')).toHaveLength(1);
});
