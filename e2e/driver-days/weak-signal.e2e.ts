import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { expect, test } from '../harness/test';

test.use({ viewport: { width: 390, height: 844 } });

test("a driver's day takes in a new shift and outlasts a lost signal, without losing the place or a word", async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  // A minute's wait takes three seconds, so that the day polls while the test looks on.
  await page.addInitScript(() => {
    const wait = globalThis.setTimeout;
    globalThis.setTimeout = ((work: TimerHandler, ms = 0, ...values: unknown[]) =>
      wait(work, ms >= 30_000 ? ms / 20 : ms, ...values)) as typeof setTimeout;
  });
  await visit('/now', { as: 'driver' });

  const comment = page.getByRole('textbox', { name: 'Comment' });
  await comment.fill('Half a tho');
  await comment.scrollIntoViewIfNeeded();
  const placeOf = () => comment.evaluate((element) => Math.round(element.getBoundingClientRect().top));
  const place = await placeOf();

  assignDriver(addWorkingShift(db, db.calendar.at(0, '20:30')).shift, db.get('users', 5));
  await expect(page.getByRole('article', { name: 'Test Strip' })).toHaveCount(1);
  await expect(page.getByText(/A new shift starting at/)).toHaveCount(1);
  await expect(comment).toHaveValue('Half a tho');
  expect(Math.abs((await placeOf()) - place)).toBeLessThan(5);

  // Each part of the page that was loading just then has such a notice.
  const outdated = page.getByText('This may be out of date').first();
  await page.context().setOffline(true);
  await expect(outdated).toBeVisible();
  await expect(page.getByRole('article', { name: 'Test Strip' })).toHaveCount(1);
  await expect(comment).toHaveValue('Half a tho');

  await page.context().setOffline(false);
  await expect(outdated).toBeHidden();

  const readings = page.getByRole('dialog');
  demo.faults.add({ path: '/v1/tractor-odometer-readings', method: 'POST', status: 422, detail: 'Too low' });
  await page.getByRole('button', { name: 'Add Readings' }).click();
  await readings.getByLabel('Odometer', { exact: true }).fill('12');
  await readings.getByRole('button', { name: 'Save' }).click();
  await expect(readings.getByText('Too low')).toBeVisible();
  await expect(readings.getByLabel('Odometer', { exact: true })).toHaveValue('12');
  await readings.getByRole('button', { name: 'Cancel' }).click();

  // On a slow line, the days that were only passed must not come in late.
  const shifts = '/v1/tender-job-schedule-shifts';
  demo.faults.add({ path: shifts, delay: 700 });
  const back = page.getByRole('button', { name: 'Previous day' });
  for (let step = 0; step < 3; step++) await back.click();
  await expect(page.getByRole('article', { name: 'Driveway Wedges' })).toBeVisible();
  await expect(page.getByText(/A new shift starting at/)).toHaveCount(1);

  demo.faults.clear();
  demo.faults.add({ path: shifts, drop: true });
  await page.getByRole('button', { name: 'Today', exact: true }).click();
  const retry = page.getByRole('main').getByRole('button', { name: /Try again/i });
  await expect(retry.first()).toBeVisible();
  await expect(page.getByText('No shifts on this day')).toBeHidden();
  demo.faults.clear();
  await retry.first().click();
  await expect(page.getByRole('article', { name: 'Test Strip' })).toBeVisible();
});
