import { FailureReporter } from '@core/tasks/failure-reporter';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import type { DemoUser } from '@demo/demo-users';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { range } from '@lib/lists/range';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { when } from 'mobx';
import { expect, it, vi } from 'vitest';
import { fetchDriverShifts, fetchJobShifts } from './candidate-shifts';
import { MaterialTransactionShiftAssignmentTasks } from './material-transaction-shift-assignment-tasks';
import { ShiftAssignmentDialog } from './shift-assignment-dialog';

const CUSTOMERS_SHIFT = 'job-schedule-shift.accepted-customer-tender-job-schedule-shift';
const ASSIGNMENTS = '/v1/material-transaction-shift-assignments';
const button = (name: string) => screen.findByRole('button', { name });

async function startPanel(status: string, prepare?: (ticket: Row) => void, as: DemoUser = 'operations') {
  const piece = await startPiece({ as });
  const row = addLiveTicket(piece.demo.db, status);
  prepare?.(row);
  const ticket = await piece.store.find('material-transaction', row.id);
  const afterChange = vi.fn<(assignment?: { isProcessed: boolean }) => void>();

  piece.show(
    <ShiftAssignmentDialog
      tickets={[ticket]}
      tenderJobScheduleShiftId={ticket.tenderJobScheduleShiftId}
      jobProductionPlanId={ticket.jobProductionPlanId}
      afterChange={afterChange}
      onClose={() => {}}
    />,
  );

  async function linkByNumber(id: string, comment: string) {
    await piece.user.click(await screen.findByRole('radio', { name: 'By number' }));
    await piece.user.type(screen.getByLabelText('Shift number'), id);
    if (comment) await piece.user.type(screen.getByLabelText(/Comment/), comment);
    await piece.user.click(await button('Link to Shift'));
  }

  return { ...piece, db: piece.demo.db, row, afterChange, linkByNumber };
}

/** Makes the ticket one of a load between two job sites. */
function leaveSupplier(ticket: Row): void {
  const trip = ticket.one('trip');
  trip?.set({ origin: trip.one('destination') });
  ticket.set({ 'material-site': null, 'material-supplier': null });
}

it('lists no unmatched ticket that its supplier has voided', async () => {
  const { demo, visit } = await startApp({ as: 'operations' });
  const [voided, listed] = [true, false].map((isVoided) =>
    addLiveTicket(demo.db, 'unmatched', { 'is-voided': isVoided }).text('ticket-number'),
  );

  await visit('/browse/branches/1/material-transactions');
  await screen.findByText(listed ?? '');
  expect(screen.queryByText(voided ?? '')).toBeNull();
});

it('lists the unmatched tickets that come in while the page is open', async () => {
  const { app, demo } = await startApp({ as: 'operations', at: '/browse/branches/1/material-transactions' });
  await screen.findByRole('heading', { name: 'Tickets Without a Shift' });
  const ticket = addLiveTicket(demo.db, 'unmatched');

  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText(ticket.text('ticket-number') ?? '');
});

it('keeps a half-written comment when a colleague links the same ticket', async () => {
  const { app, demo, networkIdle, user, visit } = await startApp({ as: 'operations', at: '/browse' });
  const ticket = addLiveTicket(demo.db, 'unmatched');
  await visit('/browse/branches/1/material-transactions');
  await user.click(
    await screen.findByRole('checkbox', { name: `Select ticket ${ticket.text('ticket-number')}` }),
  );
  await user.click(screen.getByRole('button', { name: 'Link to a Shift' }));
  const comment = await screen.findByRole('textbox', { name: /^Comment/ });
  await user.type(comment, 'Seen at the scale');

  ticket.set({ status: 'submitted' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await new Promise((resolve) => setTimeout(resolve, 500));
  await networkIdle();
  expect(comment).toBeVisible();
});

it('links each of 60 tickets once when the second batch gets a 503', async () => {
  const { app, demo, store } = await startPiece();
  const rows = range(1, 60).map(() => addLiveTicket(demo.db, 'unmatched'));
  const before = demo.db.all('material-transaction-shift-assignments').length;

  when(
    () => store.peekAll('material-transaction-shift-assignment').some(({ isNew }) => !isNew),
    () => demo.faults.add({ method: 'POST', path: ASSIGNMENTS, status: 503, times: 1 }),
  );
  const run = app.use(MaterialTransactionShiftAssignmentTasks).assignShiftTask.perform(
    liveShiftOf(demo.db).id,
    rows.map(({ id }) => id),
  );

  expect((await run).errors).toEqual([]);
  const batches = demo.db
    .all('material-transaction-shift-assignments')
    .slice(before)
    .map((row) => row.get('material-transaction-ids') as string[]);
  expect(batches.map(({ length }) => length)).toEqual([25, 5, 5, 5, 5, 5, 5, 5]);
  expect(batches.flat()).toEqual(rows.map(({ id }) => id));
});

it("needs a comment by number, also that of the customer's shift, and links a skewed ticket only when told to", async () => {
  const { user, db, row, afterChange, linkByNumber } = await startPanel('unmatched');
  const shift = db.all('material-transactions')[0]?.one('tender-job-schedule-shift');
  row.set({ 'transaction-at': db.calendar.at(30) });

  await linkByNumber(shift?.one(CUSTOMERS_SHIFT)?.id ?? '', '');
  await screen.findByText('Comment is required.');
  await user.type(screen.getByLabelText(/Comment/), 'Wrong truck');
  await user.click(await button('Link to Shift'));
  await screen.findByText(/too far from the start/);

  await user.click(screen.getByLabelText('Skip the check of the times'));
  await user.click(await button('Link to Shift'));
  await screen.findByText(`Successfully linked to shift #${shift?.id}`);
  expect(row.one('tender-job-schedule-shift')).toBe(shift);
  expect(afterChange.mock.calls.map(([assignment]) => assignment?.isProcessed)).toEqual([true]);
});

it('goes on linking, and reports a refusal, although the user leaves the page at once', async () => {
  const { app, demo, db, linkByNumber } = await startPanel('unmatched');
  const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/material-transactions' });
  demo.faults.add({ method: 'POST', path: ASSIGNMENTS, status: 422, detail: 'Not now' });

  await linkByNumber(liveShiftOf(db, 1).id, 'Wrong truck');
  cleanup();
  respond();
  await waitFor(() => expect(report.mock.calls.join()).toContain('Not now'));
});

it('says that a ticket which was rejected when it left its shift does not count by being linked again', async () => {
  const { db, row, linkByNumber } = await startPanel('rejected');

  await linkByNumber(liveShiftOf(db, 1).id, 'Back');
  await screen.findByText(new RegExp(`^Still rejected: ticket ${row.text('ticket-number')}\\.`));
});

it('tells of the approved time card on which the shift that a ticket leaves is billed', async () => {
  const billByTheTon = ({ db }: Row) =>
    db.add('service-type-unit-of-measure-quantities', {
      quantifies: db.add('time-cards', { 'tender-job-schedule-shift': liveShiftOf(db), status: 'approved' }),
      'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
        name: 'Transportation Ton',
      })[0],
      quantity: 20,
    });
  const { app, db, linkByNumber } = await startPanel('accepted', billByTheTon, 'admin');

  await linkByNumber(liveShiftOf(db, 1).id, 'Wrong truck');
  const card = db.all('time-cards').at(-1);
  await waitFor(() =>
    expect(flashTexts(app)).toContainEqual(expect.stringMatching(`billed on time card #${card?.id}\\.`)),
  );
});

it('claims no success when the server only took a request', async () => {
  const { user, db, afterChange, linkByNumber } = await startPanel('accepted', (ticket) => {
    const invoiced = ticket.db
      .all('time-cards')
      .find((card) => card.many('invoices').length > 0)
      ?.one('tender-job-schedule-shift');
    ticket.one('trip')?.set({ 'tender-job-schedule-shift': invoiced });
  });

  await linkByNumber(liveShiftOf(db, 1).id, 'Wrong truck');
  await user.click(await screen.findByLabelText('Link invoiced tickets too'));
  await user.click(await button('Link to Shift'));

  await screen.findByText('Created quembra request to link invoiced mtxn.');
  await waitFor(() => expect(afterChange).toHaveBeenCalled());
  expect(screen.queryByText(/Successfully linked/)).toBeNull();
  expect(within(screen.getByRole('list', { name: 'Earlier links' })).getAllByRole('listitem')).toHaveLength(
    1,
  );
});

it("offers the plan's working shifts, and rejects an accepted ticket to unlink it", async () => {
  const { app, user, db, row, afterChange } = await startPanel('accepted');
  const shift = liveShiftOf(db);
  const { jobShifts, driverShifts } = await spawn(app.use(Store), function* () {
    return {
      jobShifts: yield* fetchJobShifts(app, livePlanOf(db).id),
      driverShifts: yield* fetchDriverShifts(app, shift.id),
    };
  });
  expect(jobShifts).toHaveLength(
    livePlanOf(db).many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift').length,
  );
  expect(driverShifts.map(({ id }) => id)).not.toContain(shift.id);

  await user.click(await button('Unlink Shift'));
  await user.click(await button('Unlink'));
  await waitFor(() => expect(afterChange).toHaveBeenCalled());

  expect(row.one('tender-job-schedule-shift')).toBeUndefined();
  expect(flashTexts(app)).toContain(`Ticket ${row.text('ticket-number')}: Off the shift`);
  expect(row.many('material-transaction-status-changes').at(-1)?.text('comment')).toBe(
    `Unlink Shift: ${shift.id}`,
  );
});

it('leaves the other tickets of the same trip on the shift', async () => {
  const { user, db, row, afterChange } = await startPanel('accepted', (ticket) => {
    addLiveTicket(ticket.db, 'accepted', { trip: ticket.one('trip') });
  });
  const shared = row.one('trip');

  await user.click(await button('Unlink Shift'));
  await user.click(await button('Unlink'));
  await waitFor(() => expect(afterChange).toHaveBeenCalled());

  expect(row.one('tender-job-schedule-shift')).toBeUndefined();
  expect(row.one('trip.origin')).toBe(shared?.one('origin'));
  expect(shared?.many('material-transactions.tender-job-schedule-shift')).toEqual([liveShiftOf(db)]);
});

it.each([
  ['for the branch', 'admin', () => {}, 'browse.jump-to'],
  ['not without a supplier', 'admin', leaveSupplier, undefined],
  ['not for a trucker', 'trucker', () => {}, undefined],
] as const)(
  'links the notice to the page of an unlinked ticket, if the user can open it: %s',
  async (_, as, prepare, route) => {
    const { app, user, row } = await startPanel('accepted', prepare, as);

    await user.click(await button('Unlink Shift'));
    await screen.findByText(/A ticket without a supplier is then in no list/);
    await user.click(await button('Unlink'));

    await waitFor(() =>
      expect(flashTexts(app)).toContain(`Ticket ${row.text('ticket-number')}: Off the shift`),
    );
    expect(app.use(FlashMessages).queue.at(-1)?.options.route).toBe(route);
  },
);

it('says that a ticket is rejected but still on its shift if the server refuses to change its trip', async () => {
  const { app, user, demo, afterChange } = await startPanel('accepted');
  demo.faults.add({ method: 'PATCH', path: '/v1/trips', status: 422, detail: 'The trip is locked' });

  await user.click(await button('Unlink Shift'));
  await user.click(await button('Unlink'));

  await waitFor(() => expect(afterChange).toHaveBeenCalled());
  expect(flashTexts(app)).toEqual([
    expect.stringContaining('The trip is locked'),
    expect.stringMatching(/^Still rejected: ticket/),
  ]);
});

it("offers the driver's other shifts of that time for a shift of last month", async () => {
  const { app, demo } = await startPiece({ as: 'operations' });
  const [shift, other] = [0, 1].map((index) => liveShiftOf(demo.db, index));
  other?.set({ 'seller-operations-contact': shift?.one('seller-operations-contact') });
  for (const each of [shift, other]) each?.set({ 'start-at': demo.db.calendar.at(-30) });

  const offered = await spawn(app.use(Store), () => fetchDriverShifts(app, shift?.id ?? ''));
  expect(offered.map(({ id }) => id)).toContain(other?.id);
});

it.each(['Link to Shift', 'Unlink Shift'])(
  'leaves a ticket where a colleague has put it meanwhile: %s',
  async (name) => {
    const { app, user, db, row, linkByNumber } = await startPanel('accepted');
    const theirs = liveShiftOf(db, 2);
    row.one('trip')?.set({ 'tender-job-schedule-shift': theirs });

    if (name === 'Link to Shift') await linkByNumber(liveShiftOf(db, 1).id, 'Wrong truck');
    else {
      await user.click(await button(name));
      await user.click(await button('Unlink'));
    }

    await waitFor(() =>
      expect(flashTexts(app)).toEqual(['The ticket is now on another shift. Nothing was changed.']),
    );
    expect(row.one('trip.tender-job-schedule-shift')).toBe(theirs);
    expect(row.text('status')).toBe('accepted');
  },
);

it('takes a rejected ticket off its shift although the dialog has gone meanwhile', async () => {
  const { user, demo, row } = await startPanel('accepted');
  const release = demo.faults.hold({ path: '/v1/material-transaction-rejections' });

  await user.click(await button('Unlink Shift'));
  await user.click(await button('Unlink'));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('rejections'));
  cleanup();
  release();

  await waitFor(() => expect(row.one('tender-job-schedule-shift')).toBeUndefined());
});

it("lists the branch's requests, and withdraws one", async () => {
  const { user, demo } = await startApp({
    as: 'operations',
    at: '/browse/branches/1/link-invoiced-material-transaction-requests',
  });
  const before = demo.db.all('material-transaction-shift-assignments').length;

  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  await user.click(await button('Confirm Delete'));

  await screen.findByText('No such requests on these days');
  expect(demo.db.all('material-transaction-shift-assignments')).toHaveLength(before - 1);
});
