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
  for (const planned of tender?.many('tender-job-schedule-shifts.job-schedule-shift') ?? [])
    planned.set({ 'is-flexible': true });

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

  // Dispatchers print the board for the drivers.
  await page.emulateMedia({ media: 'print' });
  for (const shown of [driver, trailer]) await expect(cards.last().getByText(shown)).toBeVisible();
  await page.emulateMedia({ media: 'screen' });

  await cards
    .first()
    .getByRole('button', { name: /^Actions for/ })
    .click();
  await page.getByRole('menuitem', { name: 'Details and Parking' }).click();
  await page.getByRole('button', { name: 'Edit Start time' }).click();
  await page.getByRole('textbox', { name: 'Start time: time' }).fill('5:45');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Edit Start time' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(cards.first()).toContainText('5:45 PM');

  // The rest on a phone, by keyboard alone.
  await page.setViewportSize({ width: 390, height: 3000 });
  await page.getByRole('button', { name: 'Quick Assign' }).press('Enter');
  const dialog = page.getByRole('dialog');
  while (await dialog.isVisible()) {
    const heading = await dialog.getByRole('heading').first().textContent();
    await dialog.getByRole('listitem').first().getByRole('button').first().press('Enter');
    await expect(dialog.getByRole('heading', { name: heading ?? '' })).toBeHidden();
    // A press that comes sooner counts as the second half of a double click.
    await page.waitForTimeout(600);
  }
  await expect(page.getByRole('button', { name: 'Add driver' })).toHaveCount(0);

  const lacking = page.getByRole('button', { name: 'Add trailer' });
  const count = await lacking.count();
  await lacking.first().press('Enter');
  await dialog.getByRole('listitem').first().getByRole('button').first().press('Enter');
  await expect(lacking).toHaveCount(count - 1);
});

test('a refused drop springs back, two quick drops both hold, and days never mix on a slow server', async ({
  page,
  visit,
  demo,
}) => {
  const { db, faults } = demo;
  const [plan] = db.where('job-production-plans', {
    'job-name': 'Evening Patching',
    'start-on': db.calendar.day(0),
  });
  const [tender] = db.where('broker-tenders', { job: plan?.one('zombie-job'), status: 'accepted' });
  const [rigged, , , open] = tender?.many('tender-job-schedule-shifts') ?? [];
  const driver = rigged?.one('seller-operations-contact')?.text('name') ?? '';
  const trailer = rigged?.one('trailer')?.text('number') ?? '';

  await page.setViewportSize({ width: 1440, height: 2400 });
  await visit('/browse/branches/1/truckers/1/shifts/management?date=2026-02-31', { as: 'trucker' });
  const card = page
    .getByRole('list', { name: /Evening Patching/ })
    .getByRole('listitem')
    .last();
  const drag = async (panel: string, item: string) => {
    await page.getByRole('radio', { name: panel }).click();
    await page.getByRole('list', { name: panel }).getByText(item, { exact: true }).dragTo(card);
  };

  faults.add({ method: 'PATCH', status: 422, detail: 'He is on leave', times: 1 });
  await drag('Drivers', driver);
  await expect(page.getByText('He is on leave')).toBeVisible();
  await expect(card.getByRole('button', { name: 'Add driver' })).toBeVisible();

  faults.add({ method: 'PATCH', delay: 1500, times: 2 });
  await drag('Drivers', driver);
  await drag('Trailers', `Trailer ${trailer}`);
  for (const shown of [driver, trailer]) await expect(card).toContainText(shown);
  await expect
    .poll(() => [open?.one('seller-operations-contact')?.id, open?.one('trailer')?.id])
    .toEqual([rigged?.one('seller-operations-contact')?.id, rigged?.one('trailer')?.id]);

  faults.add({ path: `[start-date]=${db.calendar.day(1)}`, delay: 1500, times: 1 });
  await page.getByRole('button', { name: 'Next day' }).click();
  await expect(page.getByRole('list', { name: /Evening Patching/ })).toBeHidden();
  await page.getByRole('button', { name: 'Previous day' }).click();
  await page.waitForTimeout(2000);
  for (const shown of [driver, trailer]) await expect(card).toContainText(shown);
});
