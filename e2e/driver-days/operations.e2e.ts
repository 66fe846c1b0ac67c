import { addDriverShift } from '@demo/domains/driver-days/add-driver-shift';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { initials } from '@lib/text/initials';
import { expect, test } from '../harness/test';

// The server may send less than was asked for.
test.use({ pageCap: 10 });

test('dispatch follows a day live, runs down the check-ins, and reviews the hours afterwards', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  // The truck that stands apart on the map.
  const live = liveShiftOf(db, 2);
  const driver = live.one('seller-operations-contact');
  const name = driver?.text('name') ?? '';
  const trucker = live.one('tender.seller')?.text('company-name') ?? '';
  const group = page.getByRole('list', { name: trucker });

  await visit('/browse/branches/1/driver-day-status', { as: 'planner' });
  await page.getByRole('combobox', { name: 'Group drivers' }).click();
  await page.getByRole('option', { name: 'By Trucker' }).click();
  await page.getByRole('button', { name: 'Filters' }).click();
  await page.getByRole('combobox', { name: 'Trucker' }).click();
  await page.getByRole('option', { name: trucker }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('list', { name: /Fleet|Cartage/ })).toBeHidden();

  await page
    .getByRole('region', { name: 'Drivers and sites' })
    .getByRole('button', { name: new RegExp(`^${initials(name)} `) })
    .click();
  await expect(group.getByRole('button', { name: 'Show Movement' }).first()).toBeVisible();
  await expect(group.getByRole('region', { name: "The driver's track" })).toBeVisible();

  db.add('comments', {
    commentable: live.one('trucker-shift-set'),
    body: '<img src=x onerror="alert(1)"> Flat tire',
    'created-by': driver,
  });
  await page.getByRole('button', { name: 'Refresh' }).first().click();
  await expect(page.getByRole('region', { name: 'Notices' }).getByText('Flat tire')).toHaveCount(1);
  await expect(page).toHaveTitle(/^1 NEW \| /);

  await page.getByRole('button', { name: 'Previous day' }).click();
  await expect(group.getByRole('listitem').first()).toBeVisible();

  await visit('/browse/branches/1/checkin-rundown');
  await expect(
    page.getByRole('listitem').filter({ hasText: 'Sidewalk Stone' }).getByText('Not checked in'),
  ).toBeVisible();

  const day = db.calendar.day(-5);
  await visit(`/browse/branches/1/driver-days?startOn=${day}`);
  await page.getByRole('switch', { name: 'Overlaps' }).click();
  const row = page.getByRole('listitem').filter({ hasText: 'Overlaps 30min' }).first();
  await row.getByRole('link').first().click();
  await expect(page.getByText('4h, 15min')).toBeVisible();

  await page.getByRole('button', { name: 'Attach Shift' }).click();
  await page.getByRole('textbox', { name: 'Shift ID' }).fill('twelve');
  await page.getByRole('button', { name: 'Find Shift' }).click();
  await expect(page.getByText('Unable to locate shift with id twelve')).toBeVisible();

  const late = addDriverShift(db, {
    name: 'Late Touch-up',
    driver: undefined,
    trucker: db.get('truckers', 3),
    startAt: db.calendar.at(-5, '16:00'),
    minutes: 60,
  });
  await page.getByRole('textbox', { name: 'Shift ID' }).fill(late.id);
  await page.getByRole('button', { name: 'Find Shift' }).click();
  const add = page.getByRole('button', { name: 'Add Shift' });
  await add.waitFor();
  // A click that follows at once passes for the second half of a double click.
  await expect(async () => {
    if (await add.isVisible()) await add.click();
    await expect(page.getByRole('heading', { name: /Late Touch-up/ })).toBeVisible({ timeout: 1000 });
  }).toPass();

  await page.getByRole('button', { name: 'Add Overtime' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('4h, 15min on the cards')).toBeVisible();

  const today = livePlanOf(db).text('start-on');
  await visit(`/browse/branches/1/monitor/driver-movement-report?startOn=${today}&endOn=${today}`);
  const lanes = page.getByRole('table', { name: 'Lanes' });
  await lanes.getByRole('button', { name: / to / }).first().click();
  const days = lanes.getByRole('button', { name: /^\w{3}, \w{3} \d+$/ });
  await days.first().click();
  await expect(lanes.getByRole('button').nth(2)).toBeVisible();
});
