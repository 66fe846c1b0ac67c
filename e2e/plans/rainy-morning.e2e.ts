import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ now: new Date('2026-06-10T03:40-05:00'), viewport: { width: 1440, height: 8000 } });

const PLANS = '/browse/branches/1/customers/1/job-production-plans';
const RUNDOWN = '/browse/branches/1/checkin-rundown';

test('rain: eight jobs are put off, two cancelled, one halved, two brought back at seven; everybody reads the same', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const { today } = db.calendar;
  const [driver, customer] = [db.get('users', 5), db.get('customers', 1)];
  const laborer = db.add('laborers', { user: 9, organization: customer, 'labor-classification': 1 });

  const jobs = 'ABCDEFGHIJK'.split('').map((letter, index) => {
    const startTime = `${String(7 + index).padStart(2, '0')}:00`;
    const job = addWorkingShift(db, db.calendar.at(0, startTime));
    job.plan.set({ 'job-name': `Rain ${letter}`, status: 'approved', 'start-time': startTime });
    const tender = job.shift.one('tender');
    db.add('tender-status-changes', { tender, status: 'accepted', 'changed-at': db.calendar.at(-1) });
    const approval = {
      'job-production-plan': job.plan,
      status: 'approved',
      'changed-at': db.calendar.at(-1),
    };
    db.add('job-production-plan-status-changes', approval);
    assignDriver(job.shift, 'ABIK'.includes(letter) ? driver : null);
    if ('AI'.includes(letter)) addToCrew(job.plan, laborer).set({ 'resource-classification': 1 });
    return job;
  });
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': jobs[0]?.shift });

  const main = page.getByRole('main');
  const board = `${PLANS}/schedule?start-on=${today}&job-name-or-number=Rain`;
  const card = (name: string) => page.getByRole('listitem').filter({ hasText: name });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await visit(PLANS, { as: 'planner' });
  for (const { plan } of jobs.slice(8, 10)) {
    await visit(`${PLANS}/${plan.id}`);
    await page.getByRole('heading', { name: plan.text('job-name') }).waitFor();
    await press('More actions');
    await page.getByRole('menuitem', { name: 'Cancel Plan' }).click();
    await page.getByRole('combobox', { name: 'Reason' }).click();
    await page.getByRole('option', { name: 'Weather' }).click();
    await press('Cancel Plan');
    await expect.poll(() => plan.text('status')).toBe('cancelled');
  }

  await visit(`${PLANS}/${jobs[10]?.plan.id}/edit`);
  await page.getByRole('list', { name: 'Materials' }).getByRole('button').first().click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Quantity' }).fill('240');
  await press('Update');
  await expect(page.getByText('places 240 tons now. Still planned: 1 shift.')).toBeVisible();

  await visit(board);
  await press('Move All');
  await card('Rain K').getByRole('checkbox').click();
  await press('Move 8 Plans');
  await press('Confirm: Move 8 Plans');
  await expect(page.getByText('Move successful')).toBeVisible({ timeout: 60_000 });

  await page.clock.setFixedTime(db.calendar.at(0, '07:00'));
  await visit(board);
  for (const { plan } of jobs.slice(1, 3)) {
    await card(plan.text('job-name')).dragTo(page.locator(`[data-date="${today}"]`));
    await press('Move Plan');
    await expect.poll(() => plan.text('start-on')).toBe(today);
  }

  await visit('/now', { as: 'trucker' });
  await expect(main).toContainText('Rain A: 1 shift moved from Wed, Jun 10, 7:00 AM to Thu, Jun 11');
  await expect(main).not.toContainText(/Rain [BCIJK]:/);

  await visit(RUNDOWN, { as: 'operations' });
  await expect(main).toContainText(/Rain B.*Rain C.*Rain K/);
  await expect(main).not.toContainText(/Rain [ADEFGHIJ]/);

  await page.setViewportSize({ width: 390, height: 844 });
  await visit('/now', { as: 'outsider' });
  await expect(main).toContainText('Rain I | 26-101 was called off');
  await expect(main).toContainText('Rain A | 26-101 was moved to Thu, Jun 11, 7:00 AM');
  await expect(main).not.toContainText('Your Place on the Crew');

  const shift = (name: string) => main.getByRole('article', { name });
  await visit('/now', { as: 'driver' });
  await expect(main).toContainText('Rain A was moved from Wed, Jun 10, 7:00 AM to Thu, Jun 11, 7:00 AM.');
  await expect(shift('Rain I')).toContainText('Do not report for it');
  for (const name of ['Rain B', 'Rain K']) await expect(shift(name)).toContainText('Acknowledge');
  await expect(shift('Rain A')).toBeHidden();

  await page.clock.setFixedTime(db.calendar.at(1, '06:00'));
  await visit('/now', { as: 'driver' });
  await expect(shift('Rain A').getByRole('button', { name: 'Check In' })).toBeVisible();

  await visit('/now', { as: 'outsider' });
  await expect(main).toContainText(/Your Place on the Crew.*Rain A/);

  await visit(RUNDOWN, { as: 'operations' });
  await expect(main).toContainText(/Rain A.*Rain D.*Rain E.*Rain F.*Rain G.*Rain H/);
  await expect(main).not.toContainText(/Rain [BCIJK]/);
});
