import { addPlan } from '@demo/domains/plans/add-plan';
import { expect, test } from '../harness/test';
import { lineupPage } from './lineup-page';

test('a planner solves a scenario again within a limit, and a slow server that refuses some saves leaves true counts', async ({
  page,
  visit,
  demo,
}) => {
  test.setTimeout(120_000);
  const { db } = demo;
  const { click } = lineupPage(page);
  const solutions = page.getByRole('list', { name: 'Solutions' });
  const confirm = (name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click();

  for (const name of ['Curb Ramps', 'Bus Lane', 'Shoulder Repair'])
    addPlan(db.get('job-sites', 1), { 'job-name': name, 'start-on': db.calendar.day(1), status: 'approved' });

  await visit('/browse/branches/1/lineups/show', { as: 'planner' });
  await click('Generate');
  await click('Solve');
  await expect(solutions.getByRole('button', { name: 'Limits', exact: true })).toHaveCount(1, {
    timeout: 30_000,
  });

  await click('Limits');
  const dialog = page.getByRole('dialog');
  await dialog.getByText(db.get('truckers', 1).text('company-name')).click();
  const most = dialog.getByRole('textbox', { name: 'Most shifts', exact: true });
  await most.fill('-1');
  await click('Solve Again');
  await expect(dialog.getByText('Enter 0 or more').first()).toBeVisible();
  await most.fill('1');
  await click('Solve Again');
  await expect(solutions.getByRole('button', { name: 'Limits', exact: true })).toHaveCount(2, {
    timeout: 30_000,
  });

  // A slow server refuses one of the truckers, and then one of three plans and one of the dispatches.
  const patch = { method: 'PATCH', path: '/v1/lineup-job-schedule-shifts' };
  demo.faults.add({ ...patch, status: 422, detail: 'Not insured', times: 1 });
  demo.faults.add({ ...patch, delay: 700 });
  await solutions.getByRole('button', { name: 'Apply' }).last().click();
  await confirm('Apply');
  const counts = solutions.getByRole('status').filter({ hasText: 'assigned' });
  await expect
    .poll(async () => {
      const [saved = 0, total = 0, failed = 0] =
        ((await counts.textContent()) ?? '').match(/\d+/g)?.map(Number) ?? [];
      return total > 1 && failed === 1 && saved === total - 1;
    })
    .toBe(true);

  // The server also refuses one of the candidates, and the first dispatch.
  demo.faults.add({
    method: 'POST',
    path: '/v1/lineup-job-production-plans',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  demo.faults.add({
    method: 'POST',
    path: '/v1/lineup-dispatches',
    status: 422,
    detail: 'Too late',
    times: 1,
  });
  const candidates = await page.getByRole('list', { name: 'Candidates' }).getByRole('checkbox').count();
  expect(candidates).toBeGreaterThan(2);
  await click('Select All');
  await click('Add to Lineup');
  await expect(page.getByText(`${candidates - 1} plans added to lineup`)).toBeVisible();
  await expect(page.getByText('Locked')).toBeVisible();

  const comment = page.getByRole('textbox', { name: 'Comment', exact: true });
  const dispatch = page.getByRole('button', { name: /^Dispatch \d+ shifts?$/ });
  // Holds one shift back, so that something is left to clear.
  await page.getByRole('checkbox', { name: 'Ready' }).first().uncheck({ force: true });
  await comment.fill('Gate 4');
  await dispatch.dblclick();
  await expect(page.getByText('Too late')).toBeVisible();
  await expect(comment).toHaveValue('Gate 4');
  await dispatch.dblclick();
  await expect(comment).toHaveValue('');
  expect(db.where('lineup-dispatches', { comment: 'Gate 4' }).length).toBeLessThanOrEqual(2);
  await expect(page.getByRole('button', { name: 'No shifts ready' })).toBeDisabled();

  await click('Clear All');
  await confirm('Clear All');
  const withTrucker = () =>
    db
      .where('lineups', { name: 'Day Crews' })
      .filter((lineup) => db.calendar.dayOf(lineup.text('start-at-min')) === db.calendar.day(1))
      .flatMap((lineup) => lineup.many('lineup-job-schedule-shifts'))
      .filter((shift) => shift.one('trucker') && !shift.one('lineup-dispatch-shift'));
  await expect.poll(() => withTrucker().length, { timeout: 30_000 }).toBe(0);
});
