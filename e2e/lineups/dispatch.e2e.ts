import type { Row } from '@demo/database/row';
import { expect, test } from '../harness/test';
import { lineupPage } from './lineup-page';

test('a dispatcher gives the shifts truckers and a driver, sends them out, and changes what has gone out', async ({
  page,
  visit,
  demo,
}) => {
  test.setTimeout(110_000);
  const { db } = demo;
  const { click, pick, shiftsOf, choose, figure } = lineupPage(page);
  const offeredShare = async () => {
    await visit('/browse/branches/1/truckers/1', { as: 'trucker' });
    const bar = page.getByRole('progressbar', { name: /Thu.*Day/ });
    await expect(bar).toContainText('%');
    return Number(/(\d+)%/.exec((await bar.textContent()) ?? '')?.[1]);
  };
  const isTomorrow = (shift: Row) => db.calendar.dayOf(shift.text('start-at')) === db.calendar.day(1);
  const hasOpenShifts = (plan: Row) =>
    plan.many('job-schedule-shifts').filter((shift) => !shift.one('lineup-job-schedule-shift.trucker'))
      .length > 1;
  const open = db
    .all('job-schedule-shifts')
    .filter(isTomorrow)
    .map((shift) => shift.one('job-production-plan'))
    .find(
      (plan) =>
        plan &&
        hasOpenShifts(plan) &&
        plan.one('lineup-job-production-plan.lineup')?.text('name') === 'Day Crews',
    );
  const openName = open?.text('job-name') ?? '';
  const shareBefore = await offeredShare();

  await visit('/browse/branches/1/lineups', { as: 'operations' });
  await page.getByRole('link', { name: 'Line Up Tomorrow' }).click();
  await click('Select All');
  await click('Add to Lineup');
  await expect(page.getByText('No plans are waiting')).toBeVisible();

  // Several shifts at once, and one of them with a driver.
  const rows = await shiftsOf(openName);
  await expect(page.getByText('1 of')).toBeVisible();
  const rowCount = await rows.count();
  const openRows = rows.getByRole('button', { name: 'Assign', exact: true });
  const openCount = await openRows.count();
  const offeredCount = await rows.getByText('Offered').count();
  await click('Assign Several');
  await click('All Unassigned Shifts');
  await click(/^Assign \d+ shifts/);
  await pick('Trucker', db.get('truckers', 2).text('company-name'));
  await page.getByRole('dialog').getByRole('button', { name: 'Assign', exact: true }).click();
  await expect(openRows).toHaveCount(0);
  await choose(rows.filter({ has: page.getByRole('checkbox', { name: 'Ready' }) }).first(), 'Choose Driver');
  await page.getByRole('combobox', { name: 'Driver' }).click();
  await page.getByRole('option').nth(1).click();
  await click('Update');

  const dispatch = page.getByRole('button', { name: /^Dispatch \d+ shifts/ });
  await dispatch.click();
  await click('Cancel Dispatch');
  await dispatch.dblclick();
  await expect(rows.getByText('Offered')).toHaveCount(offeredCount + openCount, { timeout: 30_000 });
  await expect(page.getByRole('button', { name: 'No shifts ready' })).toBeDisabled();
  const dispatched = await figure('Dispatched');
  expect(await offeredShare()).toBeGreaterThan(shareBefore);
  await visit('/browse/branches/1/lineups/show', { as: 'operations' });
  await expect(page.getByText('Dispatched', { exact: true }).first()).toBeVisible();
  expect(await figure('Dispatched')).toBe(dispatched);

  // An offer is taken back, a shift that was never tendered goes altogether, and two drivers come from elsewhere.
  await shiftsOf(openName);
  await choose(rows.filter({ hasText: 'Offered' }).first(), 'Cancel Shift or Tender');
  await page.getByText('The offer to the trucker').click();
  await click('Confirm Cancellation');
  await expect(rows.getByText('Offered')).toHaveCount(offeredCount + openCount - 1);

  await click('More actions for the shifts');
  await page.getByRole('menuitem', { name: 'Move Drivers Here' }).click();
  const drivers = page.getByRole('dialog').getByRole('checkbox');
  await drivers.nth(0).check({ force: true });
  await drivers.nth(1).check({ force: true });
  await click('Move 2 Drivers');
  await expect(rows).toHaveCount(rowCount + 2);
  await choose(rows.last(), 'Cancel Shift or Tender');
  await click('Confirm Cancellation');
  await expect(rows).toHaveCount(rowCount + 1);

  // An accepted shift gets a release, and is then cancelled.
  const plan = db
    .all('job-schedule-shifts')
    .find((shift) => isTomorrow(shift) && shift.one('accepted-broker-tender-job-schedule-shift'))
    ?.one('job-production-plan');
  const [haul] = plan?.many('job-production-plan-material-types') ?? [];
  const order = db.add('material-purchase-orders', {
    status: 'approved',
    broker: 1,
    'material-type': haul?.one('material-type'),
    'material-supplier': haul?.one('material-site.material-supplier'),
  });
  for (const release of db.all('material-purchase-order-releases')) release.set({ status: 'editing' });
  db.add('material-purchase-order-releases', { 'purchase-order': order, status: 'approved', token: 'R-77' });

  await shiftsOf(plan?.text('job-name') ?? '');
  await click('Releases');
  await page
    .getByRole('list', { name: 'Free releases' })
    .getByRole('listitem')
    .last()
    .getByRole('button', { name: /^Stage/ })
    .click();
  await page
    .getByRole('button', { name: /^Tie 1/ })
    .first()
    .click();
  await expect(page.getByText('Tied to the shift.')).toBeVisible();
  const accepted = rows.filter({ hasText: 'Accepted' });
  const acceptedCount = await accepted.count();
  await choose(accepted.first(), 'Cancel Shift or Tender');
  await page.getByText(/^The trucker's accepted shift(?! goes)/).click();
  await click('Confirm Cancellation');
  await expect(accepted).toHaveCount(acceptedCount - 1);
});
