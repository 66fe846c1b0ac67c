import { spawn } from '@core/tasks/spawn';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { PLAN_SHOW_QUERY } from '@features/plans/frame/plan-show-query';
import type { RawTicketRow } from '@records/tickets/ticket-checksum';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, it } from 'vitest';
import { ChecksumSection } from './checksum-section';
import { correctRawJobNumbers } from './correct-raw-job-numbers';
import { JobNumberCorrectionDialog } from './job-number-correction-dialog';
import { PlanChecksum } from './plan-checksum';
import { isNumberSelected } from './raw-job-numbers';
import { driverNamesOf, groupByReason, groupRows, searchRows } from './raw-tickets';

const row = (id: number, values: Partial<RawTicketRow> = {}): RawTicketRow => ({
  ticket_number: `T${id}`,
  truck_name: 'Blue 4',
  trip_origin_name: 'North Plant',
  material_name: 'Binder',
  tonnage: '20',
  isVoided: 'F',
  raw_job_number: 'A12',
  material_transaction_description: { id, tender_job_schedule_shift_id: id },
  jobProductionPlanId: 1,
  matchedShiftId: id,
  ...values,
});

const anyTime = { min: null, max: null };

it('groups, searches and explains what the sites recorded', () => {
  const rows = [row(1, { isVoided: 'T' }), row(2, { isVoided: null }), row(3)];
  const named = (groups: { rows: readonly RawTicketRow[] }[]) =>
    groups.map((group) => group.rows.map(({ ticket_number: number }) => number));

  expect(named(groupRows(rows, 'isVoided'))).toEqual([['T1', 'T2'], ['T3']]);
  expect(groupRows(rows, 'truck_name')).toHaveLength(1);
  expect(searchRows(rows, 'AB', driverNamesOf([{ shift_id: '3', driver_name: 'Abel' }]))).toEqual([rows[2]]);
  expect(
    groupByReason(rows, [
      { id: '2', material_type_not_in_scope_reason: 'B' },
      { id: 1, material_type_not_in_scope_reason: 'A' },
      { id: 9, material_type_not_in_scope_reason: 'C' },
    ]).map(({ reason }) => reason),
  ).toEqual(['B', 'A']);
});

it.each([
  [{ rawJobNumber: 'A12,B7', jobNumber: 'J-100' }, 'B7', true],
  [{ rawJobNumber: 'A12', jobNumber: 'J-100' }, 'J-100', false],
  [{ rawJobNumber: '', jobNumber: 'J-100' }, 'J-100', true],
  [{ rawJobNumber: null, jobNumber: null }, 'J-100', false],
])('of %j, %s is chosen: %s', (plan, number, expected) => {
  expect(isNumberSelected(plan, number)).toBe(expected);
});

it('takes a refused job number off the plan, then names the plans that clash and links a ticket', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const row = livePlanOf(db).set({ 'raw-job-number': null, 'job-number': 'J-100' });
  const ticket = addLiveTicket(db, 'unmatched');
  ticket.one('source')?.set({ 'ticket-job-number': 'PATCH-9' });
  const voided = addLiveTicket(db, 'accepted', { 'is-voided': true });
  voided.one('source')?.set({ 'ticket-job-number': 'PATCH-9' });
  const rival = db
    .get('job-production-plans', 1)
    .set({ 'raw-job-number': 'PATCH-9', 'start-on': row.text('start-on') });

  const plan = await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY);
  show(<ChecksumSection plan={plan} />);
  await screen.findByText('Nothing to compare yet');
  screen.getByText(/^Press J-100 above/);

  demo.faults.add({
    method: 'PATCH',
    path: '/v1/job-production-plans',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  const number = await screen.findByRole('button', { name: 'PATCH-9' });
  await user.click(number);
  await waitFor(() => expect(plan.rawJobNumber).toBeFalsy());
  await user.click(number);
  expect(await screen.findByRole('list', { name: 'Clashing plans' })).toHaveTextContent(
    rival.text('job-name'),
  );
  expect(screen.getByText(/^Recorded at the sites/).parentElement).toHaveTextContent('20.00');
  expect(screen.getByText(/^On shifts/).parentElement).toHaveTextContent('0 tickets');

  const box = await screen.findByRole('checkbox', { name: `Select ticket ${ticket.text('ticket-number')}` });
  await user.click(box);
  const link = screen.getByRole('button', { name: 'Link to a Shift' });
  // With the keyboard, the user reaches this button before the tickets.
  expect(link.compareDocumentPosition(box)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
  await user.click(link);
  const driver = liveShiftOf(db).one('seller-operations-contact')?.text('name') ?? '';
  await pickOption(user, /^Shift/, new RegExp(driver));
  await user.click(screen.getByRole('button', { name: 'Link to Shift' }));
  await waitFor(() => expect(ticket.one('tender-job-schedule-shift')).toBe(liveShiftOf(db)));
});

it('tells the tickets of this plan from those of another with the same job number, and names their drivers', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const row = livePlanOf(demo.db).set({ 'raw-job-number': 'PATCH-9' });
  for (const plan of [row, 1])
    addLiveTicket(demo.db, 'accepted', { 'job-production-plan': plan })
      .one('source')
      ?.set({ 'ticket-job-number': 'PATCH-9' });

  show(<ChecksumSection plan={await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY)} />);
  expect((await screen.findByText(/^Recorded at the sites/)).parentElement).toHaveTextContent('2 tickets');
  expect(screen.getByText(/^For this plan/).parentElement).toHaveTextContent('1 ticket');

  const driver = liveShiftOf(demo.db).one('seller-operations-contact')?.text('name') ?? '';
  expect(screen.getAllByText(driver)).toHaveLength(2);
  await user.click(screen.getByRole('switch', { name: 'Name the drivers' }));
  expect(screen.queryByText(driver)).toBeNull();
});

it('corrects a ticket to one job number, although the plan has several', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const row = livePlanOf(demo.db).set({ 'raw-job-number': 'PATCH-8,PATCH-9' });
  const ticket = addLiveTicket(demo.db, 'unmatched');
  ticket.one('source')?.set({ 'ticket-job-number': 'PATCH-9' });

  show(<ChecksumSection plan={await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY)} />);
  await user.click(
    await screen.findByRole('checkbox', { name: `Select ticket ${ticket.text('ticket-number')}` }),
  );
  await user.click(screen.getByRole('button', { name: 'Correct Job Number' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(ticket.one('source')?.text('ticket-job-number')).toBe('PATCH-8'));
});

it('corrects the job number of the chosen tickets alone, then names those that it did not find', async () => {
  const { app, demo } = await startPiece({ as: 'planner' });
  const [chosen, namesake, unidentified] = ['SAME', 'SAME', 'OTHER'].map((number) =>
    addLiveTicket(demo.db, 'unmatched', { 'ticket-number': number }),
  );
  const recorded = { raw_job_number: 'J-1', material_transaction_description: {} };
  const rows = [
    row(Number(chosen?.id), { ticket_number: 'SAME', raw_job_number: 'J-1' }),
    row(0, { ...recorded, ticket_number: 'GONE' }),
    row(0, { ...recorded, ticket_number: 'OTHER' }),
  ];

  // The first try has corrected some of the tickets already. The second one must find them under their new job number.
  for (const _ of [1, 2])
    await expect(spawn(app, () => correctRawJobNumbers(app, rows, 'J-2', anyTime))).rejects.toThrow(
      /: GONE$/,
    );

  expect(
    [chosen, namesake, unidentified].map((ticket) => ticket?.one('source')?.text('ticket-job-number')),
  ).toEqual(['J-2', 'J-1', 'J-2']);
});

it('shows the comparison of one job number neither under another nor as missing while it is made anew', async () => {
  const { app, demo, store } = await startPiece({ as: 'planner' });
  const row = livePlanOf(demo.db).set({ 'raw-job-number': 'PATCH-9' });
  addLiveTicket(demo.db, 'unmatched').one('source')?.set({ 'ticket-job-number': 'PATCH-9' });
  const plan = await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY);
  const checksum = new PlanChecksum(app, { plan });

  await checksum.loading.wait();
  checksum.loading.retry();
  expect(checksum.allRows).toHaveLength(1);

  plan.rawJobNumber = 'PATCH-10';
  expect(checksum.allRows).toEqual([]);
  expect(checksum.loading.current.isLoading).toBe(true);
});

it('corrects every chosen ticket although the dialog has gone meanwhile', async () => {
  const { user, demo, show } = await startPiece({ as: 'planner' });
  const tickets = [1, 2].map(() => addLiveTicket(demo.db, 'unmatched'));
  const rows = tickets.map(({ id }) => row(Number(id)));
  const props = { rows, range: anyTime, jobNumberSuggestion: 'J-2', afterSave: () => {}, onClose: () => {} };
  const view = show(<JobNumberCorrectionDialog {...props} />);

  const release = demo.faults.hold({ method: 'PATCH' });
  await user.click(await screen.findByRole('button', { name: 'Save' }));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('PATCH'));
  view.unmount();
  release();

  await waitFor(() =>
    expect(tickets.map((ticket) => ticket.one('source')?.text('ticket-job-number'))).toEqual(['J-2', 'J-2']),
  );
});
