import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addDays } from '@lib/dates/day';
import { expect, test } from '../harness/test';

test('a planner closes out a day, approves the cards, and finds them on their invoice', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const { calendar } = db;
  const [waiting, worked] = [1, 2].map((day) => addWorkingShift(db, calendar.at(-day, '07:00')));
  const [plan, shift] = [worked?.plan as Row, worked?.shift as Row];
  const [code] = db.all('cost-codes');
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();

  for (const each of [waiting, worked]) each?.plan.set({ status: 'approved' });
  db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
  const card = db.add('time-cards', {
    'tender-job-schedule-shift': shift,
    status: 'approved',
    'start-at': shift.text('start-at'),
    'end-at': calendar.minutesAfter(480, shift.text('start-at')),
  });

  async function act(item: string) {
    await page.getByRole('button', { name: /^Actions for/ }).click();
    await page.getByRole('menuitem', { name: item }).click();
  }

  const manage = (managed: Row) =>
    visit(
      `/browse/branches/1/time-card-management?startOn=${managed.text('start-on')}&selectedPlanId=${managed.id}`,
    );

  await visit('/browse/branches/1/time-cards', { as: 'planner' });
  await manage(waiting?.plan as Row);
  await act('Pre-approve');
  await press(/2 hours minimum/);
  await press('Pre-approve');
  await expect(page.getByRole('table', { name: 'Time cards' }).getByText(/^Pre.approved$/i)).toBeVisible();

  await manage(plan);
  await act('Change Times');
  await page.getByRole('textbox', { name: 'Down minutes' }).fill('30');
  await page.getByRole('textbox', { name: /^Comment/ }).fill('Lunch');
  await press('Change Times');
  await press('Allocate Cost Codes');
  await page.getByRole('combobox', { name: 'Add a cost code' }).click();
  await page.getByRole('option').first().click();
  await press('Save');
  await press('Audit');
  await expect.poll(() => card.one('time-card-approval-audit')?.id).toBeTruthy();

  await page.reload();
  await expect(page.getByText('7.50', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Audit' })).toBeHidden();

  // Three cards to approve, on a slow server that refuses the second.
  const cards = db
    .all('time-cards')
    .filter((each) => each.one('broker')?.id === '1' && each.many('invoices').length === 0)
    .slice(0, 3);
  const today = calendar.today;
  for (const each of cards) each.set({ status: 'submitted', 'start-at': calendar.at(-1, '07:00') });
  const approvals = () =>
    demo.requests.filter(({ address }) => address.startsWith('/v1/time-card-approvals'));
  const release = demo.faults.hold({ method: 'POST', path: '/v1/time-card-approvals' });

  await visit(
    `/browse/branches/1/time-cards?startOn=${addDays(today, -1)}&endOn=${today}&status=submitted&time-card-status=true`,
  );
  const toApprove = page.getByRole('tab', { name: /^To Approve/ });
  const openCount = Number(/\d+/.exec(await toApprove.innerText())?.[0]);
  for (const { id } of cards)
    await page.getByRole('checkbox', { name: `Select time card ${id}`, exact: true }).check();
  await press('Approve 3');
  await page.getByRole('button', { name: 'Approve 3 Time Cards' }).dblclick();
  await expect.poll(() => approvals().length).toBe(1);
  demo.faults.add({
    method: 'POST',
    path: '/v1/time-card-approvals',
    status: 422,
    detail: 'Needs a trailer',
    times: 1,
  });
  release();
  await expect(page.getByText('Needs a trailer')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Approve 1' })).toBeVisible();
  expect(approvals()).toHaveLength(3);
  const approved = cards.filter((each) => each.text('status') === 'approved');
  expect(approved).toHaveLength(2);
  await press('Refresh');
  await expect(toApprove).toHaveText(new RegExp(`^To Approve\\s*${openCount - 2}$`));

  await visit(`/browse/branches/1/time-cards?startOn=${addDays(today, -1)}&endOn=${today}&status=approved`);
  for (const { id } of approved)
    await page.getByRole('checkbox', { name: `Select time card ${id}`, exact: true }).check();
  await press('Generate Invoices for 2');
  await expect(page.getByText('Generating…').first()).toBeVisible();
  demo.finishWork();
  await expect(page.getByText(/^Completed/).first()).toBeVisible({ timeout: 15_000 });

  const invoice = approved[0]?.many('invoices').find((each) => each.is('broker-invoices'));
  await visit(`/browse/branches/1/invoices/customers?id=${invoice?.id}`);
  await page.getByRole('link', { name: `Invoice #${invoice?.id}` }).click();
  const total = await page.getByRole('table', { name: 'Line Items' }).locator('tfoot').innerText();
  const amount = /\$[\d,.]+/.exec(total)?.[0] ?? 'no total';
  await expect(page.getByRole('table', { name: 'Cost Code Subtotals' }).locator('tfoot')).toContainText(
    amount,
  );
});
