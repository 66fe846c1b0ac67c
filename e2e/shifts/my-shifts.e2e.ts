import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { expect, test } from '../harness/test';

test.use({ geolocation: { latitude: 41.9, longitude: -88.3 }, permissions: ['geolocation'] });

test('what a driver answers shows to the dispatcher and the planner, and what a customer says shows to the driver', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.minutesAfter(-5));
  const later = addWorkingShift(db, db.calendar.minutesAfter(60 * 26));
  later.plan.set({ 'job-name': 'Second Strip' });
  for (const each of [shift, later.shift]) each.one('job-schedule-shift')?.set({ 'is-managed': true });

  await page.setViewportSize({ width: 390, height: 844 });
  await visit('/browse/users/me/shifts', { as: 'driver' });
  const row = page.getByRole('listitem').filter({ hasText: 'Test Strip' });
  const dialog = page.getByRole('dialog');

  await row.getByRole('button', { name: 'Acknowledge' }).click();
  await expect(row.getByRole('button', { name: 'Acknowledge' })).toBeHidden();
  await row.getByRole('button', { name: 'Check In' }).click();
  await expect(page.getByText('Your location is recorded with it.')).toBeVisible();
  await dialog.getByRole('button', { name: 'Check In' }).dblclick();
  await expect(row.getByText('Checked in', { exact: true })).toBeVisible();
  expect(shift.many('service-events').map((event) => event.text('occurred-latitude'))).toEqual(['41.9']);

  const second = page.getByRole('listitem').filter({ hasText: 'Second Strip' });
  await second.getByRole('button', { name: 'Refuse' }).click();
  await dialog.getByRole('textbox', { name: 'Reason' }).fill('<i>Dentist</i>');
  await dialog.getByRole('button', { name: 'Refuse Shift' }).click();
  await expect(second).toBeHidden();

  await page.setViewportSize({ width: 1440, height: 1200 });
  await visit('/browse/branches/1/truckers/1/shifts/management?assignment-status=true', { as: 'trucker' });
  await page.getByText('Who refused, and who is away').last().click();
  await expect(page.getByText('<i>Dentist</i>')).toBeVisible();

  await visit('/browse/branches/1/active-shifts?activeShiftsDateMin=someday', { as: 'planner' });
  await page.getByRole('searchbox', { name: /Driver, trailer/ }).fill('dale');
  await page.getByRole('button', { name: /Test Strip.*Checked in/ }).click();
  await page.getByRole('button', { name: 'Request Location' }).click();
  await expect(page.getByText('User location requested.')).toBeVisible();
  expect(db.all('user-location-requests').at(-1)?.one('user')?.text('name')).toContain('Dale');

  await visit('/browse/branches/1/customers/1/shifts', { as: 'customer' });
  const shifts = page.getByRole('list', { name: 'Shifts' });
  await expect(shifts.getByRole('link', { name: /Test Strip/ })).toBeHidden();
  await page.getByRole('button', { name: 'More filters' }).click();
  await page.getByRole('combobox', { name: 'Start', exact: true }).click();
  await page.getByRole('option', { name: 'Past' }).click();
  await shifts.getByRole('link', { name: /Test Strip/ }).click();
  await page.getByRole('link', { name: 'Give Feedback' }).click();
  await page.getByRole('radio', { name: 'Driver took an unplanned break' }).click();
  await page.getByRole('textbox', { name: 'Note' }).fill('<b>Twice</b>');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByText('<b>Twice</b>')).toBeVisible();

  await visit(`/browse/branches/1/customers/1/shifts/${later.customerShift.id}`);
  // Until the page has changed, the button belongs to the shift before.
  await expect(page.getByRole('main')).toContainText('Second Strip');
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Cancel Shift' }).click();
  await dialog.getByRole('button', { name: 'Cancel Shift' }).click();
  await expect(page.getByText('The shift has been cancelled.')).toBeVisible();
  expect(later.customerShift.get('cancelled-at')).toBeTruthy();

  await visit('/browse/users/me/feedback', { as: 'driver' });
  await expect(page.getByText('<b>Twice</b>')).toBeVisible();
});
