import type { Row } from '@demo/database/row';
import { addDays } from '@lib/dates/day';
import { expect, test } from '../harness/test';

test("a customer copies, saves and approves a crew's sheets; a trucker makes, splits and exports its drivers'", async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
  const crewOf = (plan: Row) => plan.many('labor-requirements').filter((each) => each.one('resource'));
  const complete = db
    .where('job-production-plans', { status: 'complete' })
    .filter((plan) => plan.one('customer')?.id === '1' && crewOf(plan).length > 0);
  const [earlier, plan] = [complete[0], complete.at(-1)] as [Row, Row];
  const [source, target] = [crewOf(earlier)[0], crewOf(plan)[0]] as [Row, Row];

  for (const sheet of db.all('time-sheets'))
    for (const row of [...sheet.many('time-sheet-line-items'), sheet]) row.remove();
  earlier.set({ 'is-template': true, 'template-name': 'Usual crew', project: plan.one('project') });
  source.set({
    resource: target.one('resource'),
    'resource-classification': target.one('resource-classification'),
  });
  db.add('time-sheet-line-items', {
    'time-sheet': db.add('time-sheets', { subject: source }),
    'start-at': source.text('start-at-effective'),
    'end-at': db.calendar.minutesAfter(90, source.text('start-at-effective')),
    description: 'Raking',
  });

  const day = plan.text('start-on');
  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}&type=labor`, {
    as: 'customer',
  });
  const crew = page.getByRole('list', { name: `Crew of ${plan.text('job-name')}` }).locator('xpath=..');
  await crew.getByRole('button', { name: 'Copy From…' }).click();
  await page.getByRole('button', { name: 'Usual crew' }).first().click();
  await page.getByRole('textbox', { name: 'Description' }).first().fill('Raking and rolling');
  await press('Save and Approve');
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(target.one('time-sheet')?.text('status')).toBe('approved');
  expect(target.one('time-sheet.time-sheet-line-items')?.text('description')).toBe('Raking and rolling');

  // A driver's day with time on the job site in the middle of it.
  const card = db
    .all('time-cards')
    .findLast((each) => each.one('trucker')?.id === '1' && each.text('status') === 'approved');
  const shift = card?.one('tender-job-schedule-shift') as Row;
  const driverDay = shift.one('trucker-shift-set') as Row;
  const startOn = driverDay.text('start-on');
  const dayCount = db
    .where('trucker-shift-sets', { trucker: 1 })
    .filter((each) => each.text('start-on') === startOn).length;
  db.add('job-site-times', {
    'job-production-plan': shift.one('job-schedule-shift.job-production-plan'),
    user: shift.one('seller-operations-contact'),
    'start-at': db.calendar.minutesAfter(120, shift.text('start-at')),
    'end-at': db.calendar.minutesAfter(180, shift.text('start-at')),
  });
  demo.faults.add({
    method: 'POST',
    path: '/v1/time-sheet-line-items',
    status: 422,
    detail: 'Too long',
    times: 1,
  });

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${startOn}&endOn=${startOn}`, {
    as: 'trucker',
  });
  await press(/^Add \d+ Time Sheets?$/);
  await press('Split Line Items');
  await press('Save All');
  await expect(page.getByRole('dialog', { name: 'Edit 1 Time Sheet' })).toBeVisible();
  await expect(page.getByText('Too long').first()).toBeVisible();
  await press('Save All');
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(db.all('time-sheets').filter((each) => each.one('subject')?.is('trucker-shift-sets'))).toHaveLength(
    dayCount,
  );
  expect(driverDay.many('time-sheet.time-sheet-line-items')).toHaveLength(3);

  await page.getByRole('tab', { name: 'Export' }).click();
  await press('Select All');
  await press(/^Create Payroll CSV$/);
  await expect.poll(() => db.all('time-sheets-exports').length).toBeGreaterThan(0);
  demo.finishWork();
  await expect(page.getByRole('button', { name: /Download/ }).first()).toBeVisible({ timeout: 15_000 });

  const hours = page.getByRole('table', { name: 'Time Sheets' }).locator('tfoot');
  const total = /\d+\.\d\d/.exec(await hours.innerText())?.[0] ?? 'no total';
  await visit(
    `/browse/branches/1/truckers/1/time-sheet-line-items?startOn=${startOn}&endOn=${addDays(startOn, 1)}`,
  );
  await expect(page.getByRole('table', { name: 'Line Items' }).locator('tfoot')).toContainText(total);
});
