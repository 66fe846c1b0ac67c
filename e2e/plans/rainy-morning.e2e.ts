import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { expect, test } from '../harness/test';

const PLANS = '/browse/branches/1/customers/1/job-production-plans';

test('rain: eight jobs are put off, one is cancelled and one comes back, and everybody reads the same', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const [today, tomorrow] = [db.calendar.today, db.calendar.day(1)];
  const laborer = db.add('laborers', {
    user: 9,
    organization: db.get('customers', 1),
    'labor-classification': 1,
  });

  const jobs = [11, 12, 13, 14, 15, 16, 17, 18, 11].map((hour, index) => {
    const job = addWorkingShift(db, db.calendar.at(0, `${hour}:00`));
    job.plan.set({ 'job-name': `Rain ${index + 1}`, status: 'approved', 'start-time': `${hour}:00` });
    const tender = job.shift.one('tender');
    db.add('tender-status-changes', { tender, status: 'accepted', 'changed-at': db.calendar.at(-1) });
    assignDriver(job.shift, [0, 1, 8].includes(index) ? db.get('users', 5) : null);
    if (index % 8 === 0) addToCrew(job.plan, laborer).set({ 'resource-classification': 1 });
    return job;
  });
  const [first, second, last] = [jobs[0], jobs[1], jobs[8]];
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': first?.shift });

  const main = page.getByRole('main');
  const board = `${PLANS}/schedule?start-on=${today}&job-name-or-number=Rain`;
  const card = (name: string) => page.getByRole('listitem').filter({ hasText: name });

  await visit(board, { as: 'planner' });
  await page.getByRole('button', { name: 'Move All' }).click();
  await card('Rain 9').getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Move 8 Plans' }).click();
  await page.getByRole('button', { name: 'Confirm: Move 8 Plans' }).click();
  await expect(page.getByText('Move successful')).toBeVisible({ timeout: 60_000 });

  await visit(`${PLANS}/${last?.plan.id}`);
  await page.getByRole('heading', { name: 'Rain 9' }).waitFor();
  await page.getByRole('button', { name: 'More actions', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Cancel Plan' }).click();
  await page.getByRole('combobox', { name: 'Reason' }).click();
  await page.getByRole('option', { name: 'Weather' }).click();
  await page.getByRole('button', { name: 'Cancel Plan' }).click();
  await expect.poll(() => last?.plan.text('status')).toBe('cancelled');

  await visit(board);
  await card('Rain 2').dragTo(page.locator(`[data-date="${today}"]`));
  await page.getByRole('button', { name: 'Move Plan' }).click();
  await expect.poll(() => second?.plan.text('start-on')).toBe(today);

  await visit('/now', { as: 'trucker' });
  await expect(main).toContainText('Rain 1: 1 shift moved from Wed, Jun 10, 11:00 AM to Thu, Jun 11');
  await expect(main).not.toContainText('Rain 2:');

  await visit('/browse/branches/1/checkin-rundown', { as: 'operations' });
  await expect(main).toContainText('Rain 2');
  await expect(main).not.toContainText(/Rain [1345678]/);

  await page.setViewportSize({ width: 390, height: 844 });
  await visit('/now', { as: 'outsider' });
  await expect(main).toContainText('Rain 9 | 26-101 was called off');
  await expect(main).not.toContainText('Your Place on the Crew');

  const shift = (name: string) => main.getByRole('article', { name });
  await visit('/now', { as: 'driver' });
  await expect(main).toContainText('Rain 1 was moved from Wed, Jun 10, 11:00 AM to Thu, Jun 11, 11:00 AM.');
  await expect(shift('Rain 9')).toContainText('Do not report for it');
  await expect(shift('Rain 2')).toBeVisible();
  await expect(shift('Rain 1')).toBeHidden();

  await visit(`/now?start-on=${tomorrow}`);
  await expect(shift('Rain 1')).toContainText('Scheduled');
});
