import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { range } from '@lib/lists/range';
import { expect, test } from '../harness/test';

const ASSIGNMENTS = 'material-transaction-shift-assignments';
const LINKED_TICKETS = 60;

test('tickets that belong nowhere are linked, made into plans, and read by better patterns', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();

  await test.step('operations links 60 tickets from a checksum, although the server chokes on the second batch', async () => {
    const plan = livePlanOf(db).set({ 'raw-job-number': 'PATCH-9' });
    const shift = liveShiftOf(db);
    const tickets = range(1, LINKED_TICKETS).map(() => {
      const ticket = addLiveTicket(db, 'unmatched');
      ticket.one('source')?.set({ 'ticket-job-number': 'PATCH-9' });
      return ticket;
    });
    const before = db.all(ASSIGNMENTS).length;
    let batches = 0;
    await page.route(`**/v1/${ASSIGNMENTS}`, (route) =>
      route.request().method() === 'POST' && ++batches === 2
        ? route.fulfill({ status: 503, json: { errors: [{ status: '503', detail: 'Busy' }] } })
        : route.fallback(),
    );

    await visit(
      `/browse/branches/1/customers/${plan.one('customer')?.id}/job-production-plans/${plan.id}?openCards=checksum_section`,
      { as: 'operations' },
    );
    await page.getByLabel(`(${LINKED_TICKETS} tickets)`).check();
    await press('Link to a Shift');
    await page.getByRole('combobox', { name: 'Shift' }).click();
    await page.getByRole('option', { name: new RegExp(`#${shift.id}\\b`) }).click();
    await press('Link to Shift');
    await expect(page.getByText(`Successfully linked to shift #${shift.id}`)).toBeVisible();

    const linkedIds = db
      .all(ASSIGNMENTS)
      .slice(before)
      .flatMap((assignment) => assignment.get('material-transaction-ids') as string[]);
    expect(linkedIds.map(String)).toEqual(tickets.map(({ id }) => id));
    expect(new Set(tickets.map((ticket) => ticket.one('tender-job-schedule-shift')))).toEqual(
      new Set([shift]),
    );
  });

  await test.step('an administrator makes one plan for each job number', async () => {
    const supplier = db.where('material-transactions', { status: 'unmatched' })[0]?.one('material-supplier');

    await visit(`/browse/branches/1/material-suppliers/${supplier?.id}/unmanaged-jobs-creator`, {
      as: 'admin',
    });
    await page.getByLabel(/^Select all/).check();
    await page.getByRole('button', { name: 'Set Up Plans' }).dblclick();
    await expect(page.getByText('Jobs Set Up. Ready to Save.')).toBeVisible();
    await page.getByRole('button', { name: 'Save All' }).dblclick();
    await expect(page.getByText('Plans Saved')).toBeVisible();
    expect(
      ['PATCH-7', 'YARD'].map(
        (number) => db.where('job-production-plans', { 'raw-job-number': number }).length,
      ),
    ).toEqual([1, 1]);

    await page.getByRole('link', { name: 'Job YARD' }).click();
    await expect(page.getByRole('button', { name: /^Tickets\s*3$/ })).toBeVisible();
  });

  await test.step("a planner's pattern is stored once, although it was refused at first", async () => {
    const type = db.get('ticket-report-types', 2);
    const trucker = db.get('truckers', 2).text('company-name');
    const path = '/v1/ticket-report-types';
    demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'The type is locked', times: 1 });

    await visit('/browse/branches/1/ticket-report-types/2', { as: 'planner' });
    await press('Add Trucker');
    await page.getByRole('combobox', { name: 'Trucker' }).click();
    await page.keyboard.type(trucker.slice(0, 6));
    await page.getByRole('option', { name: trucker }).click();
    await page.getByLabel('Name').fill('Fleet');
    await page.getByLabel('Pattern', { exact: true }).fill('^T(');
    await page.getByLabel('Try a vehicle number').fill('T4');
    await expect(page.getByText(/cannot be applied/).first()).toBeVisible();
    await page.getByLabel('Pattern', { exact: true }).fill(String.raw`^T(\d+)$`);
    await press('Create');
    await expect(page.getByText('The type is locked')).toBeVisible();
    await press('Create');
    await expect(page.getByRole('dialog')).toBeHidden();
    expect(type.get('truckers-config')).toHaveLength(1);
  });

  await test.step('a supplier finds its ticket, but may not delete it', async () => {
    const ticket = addLiveTicket(db, 'submitted', { 'material-supplier': 1 });
    const number = ticket.text('ticket-number');

    await visit('/browse/branches/1/material-suppliers/1/material-transactions', { as: 'supplier' });
    await page.getByPlaceholder('Ticket number').fill(number);
    await page.getByRole('link', { name: number }).click();
    await expect(page.getByRole('heading', { name: `Ticket ${number}` })).toBeVisible();

    await visit(`/browse/branches/1/material-suppliers/1/material-transactions/${ticket.id}/edit/destroy`);
    await expect(page).not.toHaveURL(/destroy/);
    expect(db.find('material-transactions', ticket.id)).toBe(ticket);
  });
});
