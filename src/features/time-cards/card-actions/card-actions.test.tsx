import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { DriverShiftTracking } from '@features/shell/location-tracking/tracking/driver-shift-tracking';
import type { Maybe } from '@lib/values/presence';
import { TimeChangesAttributes } from '@records/time-cards/time-changes-attributes';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { Card } from '@ui/cards/card';
import { assert, expect, test, vi } from 'vitest';
import { ApprovalProcessRow, PayrollCertificationToggle, TrailerRequiredToggle } from './card-toggles';
import { DeleteCardButton } from './delete-card-button';
import { TimeCardActions } from './time-card-actions';
import { TimeChangeDraft } from './time-change-draft';
import { TimeChangeForm } from './time-change-form';
import { describeTimeChange, TimeChanges } from './time-changes';

async function startCard(status: string, as: 'planner' | 'driver' = 'planner') {
  const piece = await startPiece({ as });
  const row = piece.demo.db
    .where('time-cards', { status })
    .findLast((card) =>
      card
        .many('service-type-unit-of-measure-quantities.service-type-unit-of-measure')
        .some((unit) => unit.text('name') === 'Transportation Hour'),
    );

  if (!row) throw new Error(`No hourly card is ${status}`);
  row.one('time-card-payroll-certification')?.remove();

  const query = { include: 'service-type-unit-of-measure-quantities' };
  return { ...piece, row, card: await piece.store.find('time-card', row.id, query) };
}

test('a refused status change keeps the comment, and the next one enters the history with it', async () => {
  const { show, user, demo, row, card } = await startCard('approved');

  show(<TimeCardActions timeCard={card} />);
  demo.faults.add({
    method: 'POST',
    path: '/v1/time-card-unapprovals',
    status: 422,
    detail: 'Not today',
    times: 1,
  });
  await user.type(screen.getByRole('textbox', { name: 'Comment' }), 'Wrong ticket');
  await user.click(await screen.findByRole('button', { name: 'Unapprove' }));
  await screen.findByText('Not today');
  await user.click(screen.getByRole('button', { name: 'Unapprove' }));

  await screen.findByText('Wrong ticket', { selector: 'p' });
  expect(row.text('status')).toBe('submitted');
});

test('a card that was invoiced since the page was loaded stays approved', async () => {
  const { show, user, demo, row, card } = await startCard('approved');
  for (const invoice of row.many('invoices')) invoice.set({ status: 'voided' });
  show(<TimeCardActions timeCard={card} />);
  const unapprove = await screen.findByRole('button', { name: 'Unapprove' });
  demo.db.add('trucker-invoices', { status: 'approved', 'time-cards': [row] });

  await user.click(unapprove);
  await screen.findByText(/^This time card has been invoiced/);
  expect(row.text('status')).toBe('approved');
});

test('a card that was approved since the page was loaded is not deleted with its hours', async () => {
  const { app, show, user, demo, row, card } = await startCard('editing');
  show(<DeleteCardButton timeCard={card} />);
  await user.click(await screen.findByRole('button', { name: 'Delete Time Card' }));

  row.set({ status: 'approved' });
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() =>
    expect(flashTexts(app)).toEqual(['The time card is now approved. Nothing was changed.']),
  );
  expect(demo.db.find('time-cards', row.id)).toBe(row);
});

test('an approval whose response got lost is approved at the next try', async () => {
  const { show, user, demo, row, card } = await startCard('submitted');
  show(<TimeCardActions timeCard={card} />);
  demo.faults.add({ method: 'POST', path: '/v1/time-card-approvals', drop: 'response', times: 1 });

  await user.click(await screen.findByRole('button', { name: 'Approve' }));
  await screen.findByText('The server could not be reached. Check your connection and try again.');
  expect(row.text('status')).toBe('approved');
  await user.click(screen.getByRole('button', { name: 'Approve' }));

  await screen.findByRole('button', { name: 'Unapprove' });
  expect(screen.queryByText(/cannot change|could not be reached/)).toBeNull();
});

test('a refused approval is no longer complained about once a colleague has approved the card', async () => {
  const { show, user, demo, row, card } = await startCard('submitted');
  show(<TimeCardActions timeCard={card} />);
  demo.faults.add({ method: 'POST', path: '/v1/time-card-approvals', status: 422, detail: 'Not today' });
  await user.click(await screen.findByRole('button', { name: 'Approve' }));
  await screen.findByText('Not today');

  row.set({ status: 'approved' });
  await act(() => card.reload());
  await waitFor(() => expect(screen.queryByText('Not today')).toBeNull());
});

test('a rejection that a colleague has made meanwhile keeps the comment which was written for it', async () => {
  const { show, user, row, card } = await startCard('submitted');
  show(<TimeCardActions timeCard={card} />);
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'Wrong ticket');
  row.set({ status: 'rejected' });

  await user.click(screen.getByRole('button', { name: 'Reject' }));
  await screen.findByText(/This has been done already/);
  expect(screen.getByRole('textbox', { name: 'Comment' })).toHaveValue('Wrong ticket');
});

test.each([
  ['end', (row: Row) => ({ 'end-at': row.db.calendar.minutesAfter(240, row.text('end-at')) })],
  ['break', (row: Row) => ({ 'down-minutes': row.number('down-minutes') + 60 })],
])(
  'a card whose %s was changed since it was shown is approved only at a second look',
  async (_, changeOf) => {
    const { show, user, row, card } = await startCard('submitted');
    show(<TimeCardActions timeCard={card} />);
    const approve = await screen.findByRole('button', { name: 'Approve' });

    row.set(changeOf(row));
    await user.click(approve);
    await screen.findByText(/Somebody has changed this time card meanwhile/);
    expect(row.text('status')).toBe('submitted');

    await user.click(approve);
    await waitFor(() => expect(row.text('status')).toBe('approved'));
  },
);

async function startUnprovenCard(as: 'planner' | 'driver') {
  const piece = await startCard('editing', as);
  const shift = piece.row.one('tender-job-schedule-shift');
  assert(shift);

  for (const event of shift.many('service-events')) event.remove();
  piece.row.set({
    'is-time-card-start-at-evidence-required': true,
    'start-at': shift.text('start-at'),
  });
  await piece.card.reload();
  piece.show(<TimeCardActions timeCard={piece.card} />);

  return { ...piece, shift, submit: () => piece.user.click(screen.getByRole('button', { name: 'Submit' })) };
}

test('a driver whose start needs evidence can submit it once the check-in shows it', async () => {
  const { submit, row, shift } = await startUnprovenCard('driver');

  await submit();
  await screen.findByText('start at must be greater than or equal to the implied start');
  await screen.findByText(/Ask dispatch to submit this card/);
  expect(row.text('status')).toBe('editing');

  const checkIn = { kind: 'ready_to_work', 'occurred-at': shift.text('start-at') };
  shift.db.add('service-events', { ...checkIn, 'tender-job-schedule-shift': shift });
  await submit();
  await waitFor(() => expect(row.text('status')).toBe('submitted'));
});

test('a driver who takes a submitted card back is tracked again at once, before the phone is put away', async () => {
  const { show, user, app, card } = await startCard('submitted', 'driver');
  const { activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask: decideTask } =
    app.use(DriverShiftTracking);
  const decide = vi.spyOn(decideTask, 'start');
  show(<TimeCardActions timeCard={card} />);

  await user.click(await screen.findByRole('button', { name: 'Unsubmit' }));
  await waitFor(() => expect(decide).toHaveBeenCalledOnce());
});

test("the branch's own people need no evidence of a start", async () => {
  const { submit, row } = await startUnprovenCard('planner');

  await submit();
  await waitFor(() => expect(row.text('status')).toBe('submitted'));
});

test.each([
  ['more down time than it has time', { 'down-minutes': 6000 }, /longer than the time from start to end/],
  ['an end that is still to come', { 'end-at': '2031-01-01T00:00:00Z' }, /End At cannot be in the future/],
])('a card with %s is not approved', async (_case, values, reason) => {
  const { show, user, row, card, store } = await startCard('submitted');
  row.set(values);
  show(<TimeCardActions timeCard={await store.find('time-card', card.id ?? '', { reload: true })} />);

  await user.click(await screen.findByRole('button', { name: 'Approve' }));

  await screen.findByText(reason);
  expect(row.text('status')).toBe('submitted');
});

test('an approval can ask for the missing rates, at zero', async () => {
  const { show, user, demo, row, card } = await startCard('submitted');

  show(<TimeCardActions timeCard={card} />);
  await user.click(await screen.findByRole('checkbox', { name: /missing rates/ }));
  await user.click(screen.getByRole('button', { name: 'Approve' }));

  await screen.findByRole('button', { name: 'Unapprove' });
  expect(row.text('status')).toBe('approved');
  const approval = demo.requests.find(({ method }) => method === 'POST');
  expect(approval?.body).toMatchObject({ data: { attributes: { 'create-zero-ppu-missing-rates': true } } });
});

test('a time change on a locked card needs a reason, and prices the card anew', async () => {
  const { show, user, row, card } = await startCard('approved');
  const before = row.number('broker-amount');

  show(<TimeChanges timeCard={card} canChange />);
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await user.clear(screen.getByLabelText('Down minutes'));
  await user.type(screen.getByLabelText('Down minutes'), '120');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await screen.findByRole('alert');
  await user.type(screen.getByRole('textbox', { name: /Comment/ }), 'Flat tire');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));

  await screen.findByText(/2h, 0min down/);
  expect(card.brokerAmount).toBeLessThan(before);
  expect(card.brokerAmount).toBeGreaterThan(0);
});

test('a change of the break leaves the end that a colleague has set meanwhile', async () => {
  const { show, user, row, card } = await startCard('approved');
  show(<TimeChanges timeCard={card} canChange />);
  await user.click(screen.getByRole('button', { name: 'Change Times' }));

  const end = row.db.calendar.minutesAfter(-30, row.text('end-at'));
  row.set({ 'end-at': end });
  await user.clear(screen.getByLabelText('Down minutes'));
  await user.type(screen.getByLabelText('Down minutes'), '45');
  await user.type(screen.getByRole('textbox', { name: /Comment/ }), 'Lunch');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));

  await waitFor(() => expect(row.number('down-minutes')).toBe(45));
  expect(new Date(row.text('end-at'))).toEqual(new Date(end));
});

test('once a card shows the times that a colleague has changed, it also shows who did it', async () => {
  const { show, demo, row, card } = await startCard('submitted');
  for (const change of demo.db.where('time-card-time-changes', { 'time-card': row })) change.remove();
  show(<TimeChanges timeCard={card} />);
  await screen.findByText('The times have not been changed');

  demo.db.add('time-card-time-changes', { 'time-card': row, comment: 'Lunch', 'is-processed': true });
  row.set({ 'down-minutes': row.number('down-minutes') + 15 });
  await act(() => card.reload());
  await screen.findByText('Lunch');
});

test('while a driver types the times of their card, the list of its time changes stays', async () => {
  const { show, demo, card, networkIdle } = await startCard('editing');
  show(<TimeChanges timeCard={card} />);
  await screen.findByText('The times have not been changed');

  const { length } = demo.requests;
  act(() => void (card.downMinutes = 45));
  await act(networkIdle);
  expect(demo.requests).toHaveLength(length);
});

test('emptied down minutes are taken off the card', async () => {
  const { show, user, row, card } = await startCard('approved');
  row.set({ 'down-minutes': 30 });
  await spawn(card, () => card.reload());

  show(<TimeChanges timeCard={card} canChange />);
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await user.clear(screen.getByLabelText('Down minutes'));
  await user.type(screen.getByRole('textbox', { name: /Comment/ }), 'The truck was not down');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));

  await screen.findByText('The truck was not down', { selector: 'p' });
  expect(row.number('down-minutes')).toBe(0);
});

test('whoever may not see the invoices of a card changes its times all the same', async () => {
  const { app, demo, row, card } = await startCard('submitted');
  demo.faults.add({ method: 'GET', path: /invoices/, status: 403 });
  const draft = new TimeChangeDraft(app, { timeCard: card, skipTimeCardNotEditable: true });
  draft.comment = 'Lunch';
  draft.times.downMinutes = 45;

  await spawn(app.use(Store), () => draft.save());
  expect(row.number('down-minutes')).toBe(45);
});

test('whoever changes the times of a card that a colleague has approved meanwhile is told, and finds the approval in its history', async () => {
  const { show, user, demo, row, card } = await startCard('submitted');
  show(
    <>
      <TimeCardActions timeCard={card} />
      <TimeChanges timeCard={card} canChange />
    </>,
  );
  const change = () => user.click(screen.getByRole('button', { name: 'Change Times' }));
  await change();
  await user.clear(screen.getByLabelText('Down minutes'));
  await user.type(screen.getByLabelText('Down minutes'), '45');
  await user.type(screen.getAllByRole('textbox', { name: /Comment/ }).at(-1) as HTMLElement, 'Lunch');

  row.set({ status: 'approved' });
  demo.db.add('time-card-status-changes', {
    'time-card': row,
    status: 'approved',
    comment: 'Checked by Ann',
    'changed-at': demo.db.calendar.now,
  });
  await change();
  await screen.findByText(/This time card is now approved/);
  await screen.findByText('Checked by Ann');
  expect(row.number('down-minutes')).not.toBe(45);

  await change();
  await waitFor(() => expect(row.number('down-minutes')).toBe(45));
});

test('hours that were entered for another start than a colleague has set meanwhile are saved at a second look', async () => {
  const { app, row, card } = await startCard('approved');
  const draft = new TimeChangeDraft(app, { timeCard: card, skipTimeCardNotEditable: true });
  draft.comment = 'Short day';
  draft.setEndAtViaDuration(5);
  const end = draft.times.endAt;

  row.set({ 'start-at': row.db.calendar.minutesAfter(-30, row.text('start-at')) });
  await expect(spawn(draft, () => draft.save())).rejects.toThrow('changed the times meanwhile');
  expect(draft.hours).toBe(5.5);
  expect(new Date(row.text('end-at'))).not.toEqual(end);

  await spawn(draft, () => draft.save());
  expect(new Date(row.text('end-at'))).toEqual(end);
});

test('a time change is compared with the times of the card, and names a 0', () => {
  const at = (time: string) => new Date(`2024-06-04T${time}:00Z`);
  const timeOn = (time: Maybe<Date>) => time?.toISOString().slice(11, 16) ?? '';
  const card = { startAt: at('07:00'), endAt: at('13:30'), downMinutes: 20 };
  const describe = (change: object, present?: object) =>
    describeTimeChange(Object.assign(new TimeChangesAttributes(), change), timeOn, present);

  expect(describe({ downMinutes: 0 })).toBe('0min down');
  expect(describe({ endAt: at('13:45'), downMinutes: 0 }, card)).toBe(
    'End 13:30 → 13:45 (+15min) · 0min down (was 20min)',
  );
  expect(describe({ startAt: at('06:00') }, card)).toBe('Start 07:00 → 06:00 (-1h, 0min)');
});

test('the duration of a time card can be typed over, and ends it on a minute', async () => {
  const { show, user, row, card } = await startCard('approved');
  const duration = () => screen.getByRole('textbox', { name: 'Duration' });
  show(
    <TimeChangeForm
      timeCard={card}
      skipTimeCardNotEditable
      showDurationHours
      afterSave={() => {}}
      onCancel={() => {}}
    />,
  );

  await user.clear(duration());
  expect(duration()).toHaveValue('');
  await user.keyboard('3.58');
  await user.type(screen.getByRole('textbox', { name: /Comment/ }), 'Short day');
  expect(duration()).toHaveValue('3.58');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));

  const end = row.db.calendar.minutesAfter(215, row.text('start-at'));
  await waitFor(() => expect(new Date(row.text('end-at'))).toEqual(new Date(end)));
});

test('the hours of a billed card change only with its invoices, by name', async () => {
  const { show, user, row, card } = await startCard('approved');
  const invoice = row.db.add('broker-invoices', {
    status: 'sent',
    'broker-batching-status': 'processed',
    'time-cards': [row],
  });
  const afterSave = vi.fn();
  show(<TimeChangeForm timeCard={card} skipTimeCardNotEditable afterSave={afterSave} onCancel={() => {}} />);

  const confirmation = await screen.findByRole('checkbox', { name: `Change invoice #${invoice.id} too` });
  const down = screen.getByRole('textbox', { name: /Down minutes/ });
  await user.clear(down);
  await user.type(down, '45');
  await user.type(screen.getByRole('textbox', { name: /Comment/ }), 'Short day');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await screen.findAllByText(/Confirm that the invoices change too/);
  expect(afterSave).not.toHaveBeenCalled();

  await user.click(confirmation);
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  // The invoice has changed, so accounting has to export it again.
  expect(invoice.text('broker-batching-status')).toBe('revised');
});

test('a time change to more than 14 hours, without the breaks, is asked about', async () => {
  const { show, user, row, card } = await startCard('approved');
  const start = row.db.calendar.minutesAfter(-16 * 60, row.text('end-at'));
  row.set({ 'start-at': start, 'down-minutes': 60 });
  await card.reload();
  const afterSave = vi.fn();
  show(<TimeChangeForm timeCard={card} skipTimeCardNotEditable afterSave={afterSave} onCancel={() => {}} />);

  await user.type(screen.getByRole('textbox', { name: /Comment/ }), 'Long day');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await user.click(await screen.findByRole('checkbox', { name: 'These long hours are right' }));
  expect(afterSave).not.toHaveBeenCalled();

  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
});

test('a time change of 30 hours lasts 6', async () => {
  const { app, card } = await startCard('approved');
  const draft = new TimeChangeDraft(app, { timeCard: card });

  draft.setEndAtViaDuration(30);
  expect(draft.hours).toBe(6);
});

test('the toggles save at once, and a refused one shows the stored value again', async () => {
  const { show, user, demo, row, card } = await startCard('approved');
  const saved: string[][] = [];

  show(
    <Card>
      <PayrollCertificationToggle timeCard={card} afterSave={(ids) => saved.push(ids)} />
      <TrailerRequiredToggle timeCard={card} />
      <ApprovalProcessRow timeCard={card} />
    </Card>,
  );
  await user.click(screen.getByRole('button', { name: 'Certify?' }));
  await waitFor(() => expect(saved).toHaveLength(1));
  await user.click(screen.getByRole('button', { name: 'Certified' }));
  await waitFor(() => expect(saved).toHaveLength(2));
  expect(row.one('time-card-payroll-certification')).toBeUndefined();

  await pickOption(user, 'Approval process', 'Field');
  await waitFor(() => expect(row.text('approval-process')).toBe('field'));

  demo.faults.add({ method: 'PATCH', path: '/v1/time-cards', status: 422, detail: 'Invoiced already' });
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  await screen.findAllByText(/Invoiced already/);
  expect(card.explicitIsTrailerRequiredForApproval).toBe(false);
});

test('a driver who enters the earliest start that was named can submit', async () => {
  const { submit, row, shift, card } = await startUnprovenCard('driver');
  const after = (seconds: number) =>
    new Date(Date.parse(shift.text('start-at')) + seconds * 1000).toISOString();
  shift.db.add('service-events', {
    kind: 'ready_to_work',
    'occurred-at': after(327),
    'tender-job-schedule-shift': shift,
  });
  await submit();
  const notice = await screen.findByText(/The earliest start that you can submit/);
  const minute = /:(\d\d) [AP]M/.exec(notice.textContent ?? '')?.[1];
  const start = new Date(after(0));
  start.setUTCMinutes(Number(minute), 0, 0);

  row.set({ 'start-at': start.toISOString() });
  await card.reload();
  await submit();
  await waitFor(() => expect(row.text('status')).toBe('submitted'));
});
