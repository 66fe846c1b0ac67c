import { expect, test } from '../harness/test';

test("a trucker accepts an offer, drags a driver, a trailer and a release onto tomorrow's board, and all holds", async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const tomorrow = db.calendar.day(1);
  const [plan] = db.where('job-production-plans', { 'job-name': 'Evening Patching', 'start-on': tomorrow });
  const [tender] = db.where('broker-tenders', { job: plan?.one('zombie-job'), status: 'accepted' });
  const rigged = tender?.one('tender-job-schedule-shifts');
  const driver = rigged?.one('seller-operations-contact')?.text('name') ?? '';
  const trailer = rigged?.one('trailer')?.text('number') ?? '';

  await page.setViewportSize({ width: 1440, height: 2400 });
  await visit(`/browse/branches/1/truckers/1/shifts/management?date=${tomorrow}&offered-tenders=true`, {
    as: 'trucker',
  });
  const cards = page.getByRole('list', { name: /Evening Patching/ }).getByRole('listitem');
  const offers = page.getByRole('region', { name: 'Open offers' });
  await expect(cards).toHaveCount(4);

  const offer = offers.locator('> *').filter({ hasText: 'Evening Patching' }).last();
  await offer.getByRole('button', { name: 'Accept', exact: true }).click();
  await offers.getByRole('button', { name: 'Yes, Accept' }).click();
  await expect(cards).toHaveCount(6);
  await page.getByRole('button', { name: 'Open Offers' }).click();

  for (const [panel, item, shown] of [
    ['Drivers', driver, driver],
    ['Trailers', `Trailer ${trailer}`, trailer],
    ['Releases', 'Release EP4847', 'EP4847'],
  ] as const) {
    await page.getByRole('radio', { name: panel }).click();
    await page.getByRole('list', { name: panel }).getByText(item, { exact: true }).dragTo(cards.last());
    await expect(cards.last()).toContainText(shown);
  }

  await page.reload();
  for (const shown of [driver, trailer, 'EP4847']) await expect(cards.last()).toContainText(shown);
});
