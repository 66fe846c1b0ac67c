import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { expect, test } from '../harness/test';

test.use({
  viewport: { width: 390, height: 844 },
  geolocation: { latitude: 41.9, longitude: -88.3 },
  permissions: ['geolocation'],
});

test('in My Shifts a driver acknowledges a shift and checks in where the phone is', async ({
  page,
  visit,
  demo,
}) => {
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(45));
  await visit('/browse/users/me/shifts', { as: 'driver' });
  const row = page.getByRole('listitem').filter({ hasText: 'Test Strip' });

  await row.getByRole('button', { name: 'Acknowledge' }).click();
  await expect(row.getByRole('button', { name: 'Acknowledge' })).toBeHidden();

  await row.getByRole('button', { name: 'Check In' }).click();
  await expect(page.getByText('Your location is recorded with it.')).toBeVisible();
  await page.getByRole('dialog').getByRole('button', { name: 'Check In' }).dblclick();
  await expect(row.getByText('Checked in')).toBeVisible();

  expect(shift.many('service-events').map((event) => event.text('occurred-latitude'))).toEqual(['41.9']);
});
