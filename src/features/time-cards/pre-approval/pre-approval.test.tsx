import { assign } from '@core/reactive/assign';
import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addHours } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { PreApprovalCard } from './pre-approval-card';
import { setTimeCardPreApprovalDefaults } from './pre-approval-defaults';
import { PreApprovalForm } from './pre-approval-form';
import { canDestroyPreApproval } from './pre-approval-rights';

async function start(as: 'planner' | 'admin' | 'trucker' = 'planner') {
  const piece = await startPiece({ as });
  const { db } = piece.demo;
  const { shift: row } = addWorkingShift(db, db.calendar.minutesAfter(-180));

  return { ...piece, db, row, shift: await piece.store.find('tender-job-schedule-shift', row.id) };
}

test('a minimum sets the end and the note, is paid in full despite down time and a corrected start, and the card follows when it is due', async () => {
  const { show, user, demo, db, row, shift } = await start();
  const downTime = { 'start-at': db.calendar.minutesAfter(-170), 'end-at': db.calendar.minutesAfter(-140) };
  db.add('incidents', { 'tender-job-schedule-shift': row, 'is-down-time': true, ...downTime });

  show(<PreApprovalCard shift={shift} />);
  await user.click(await screen.findByRole('button', { name: 'Pre-approve' }));
  expect(await screen.findByRole('textbox', { name: /^Down minutes/ })).toHaveValue('30');
  await user.click(await screen.findByRole('button', { name: /2 hours minimum/ }));
  await user.clear(screen.getByRole('textbox', { name: 'Start: time' }));
  await user.type(screen.getByRole('textbox', { name: 'Start: time' }), '6:37a{Tab}');
  await user.click(screen.getByRole('button', { name: 'Pre-approve' }));
  await screen.findByText('Pre-approved by');

  expect(row.one('time-card-pre-approval')?.text('note')).toBe('2 hours minimum');
  // Only an administrator of the branch may delete it.
  expect(screen.queryByRole('button', { name: /^Delete/ })).toBeNull();
  demo.finishWork();
  expect([row.one('time-cards')?.text('status'), row.one('time-cards')?.number('total-hours')]).toEqual([
    'submitted',
    2,
  ]);
});

test('a save waits for the down minutes of its new times, and keeps those that are entered', async () => {
  const { show, user, row, shift } = await start();
  const preApproval = () => row.one('time-card-pre-approval');

  show(<PreApprovalCard shift={shift} />);
  await user.click(await screen.findByRole('button', { name: 'Pre-approve' }));
  const downMinutes = await screen.findByRole('textbox', { name: /^Down minutes/ });
  await user.clear(downMinutes);
  await user.type(downMinutes, '77');
  await user.click(screen.getByRole('button', { name: /Scheduled/ }));
  await user.click(screen.getByRole('button', { name: 'Pre-approve' }));
  await screen.findByText('Pre-approved by');
  expect(preApproval()?.number('explicit-down-minutes')).not.toBe(77);

  await user.click(screen.getByRole('button', { name: 'Edit' }));
  await user.click(await screen.findByRole('button', { name: /Scheduled/ }));
  const again = await screen.findByRole('textbox', { name: /^Down minutes/ });
  await user.clear(again);
  await user.type(again, '45');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(preApproval()?.number('explicit-down-minutes')).toBe(45));
});

test('a corrected work start takes the place of the earlier one, because a shift shows only its first', async () => {
  const { show, user, db, row, shift } = await start();
  const workStart = db.add('service-events', {
    'tender-job-schedule-shift': row,
    kind: 'work_start_at',
    'occurred-at': db.calendar.minutesAfter(-60),
  });

  show(<PreApprovalCard shift={shift} />);
  await user.click(await screen.findByRole('button', { name: 'Pre-approve' }));
  await user.click(await screen.findByRole('button', { name: /Scheduled/ }));
  await user.click(screen.getByRole('button', { name: 'Record Only the Work Start' }));

  await waitFor(() => expect(new Date(workStart.text('occurred-at'))).toEqual(shift.startAt));
  expect(db.where('service-events', { 'tender-job-schedule-shift': row, kind: 'work_start_at' })).toEqual([
    workStart,
  ]);
});

function materialUnitOf(shift: Row): number {
  shift.one('job-schedule-shift.job')?.set({ 'material-types': shift.db.all('material-types').slice(0, 2) });
  const unit = shift.db
    .all('service-type-unit-of-measures')
    .find((each) => each.one('service-type')?.text('name') === 'Material');

  return Number(unit?.id);
}

test("a colleague's new maximum outlasts a save that changes only the note, also one without a material", async () => {
  const { show, user, db, row } = await start();
  const unitId = materialUnitOf(row);
  const maximum = (quantity: number) => [
    { quantity, service_type_unit_of_measure_id: unitId, material_type_id: null },
  ];
  const preApproval = db.add('time-card-pre-approvals', {
    'tender-job-schedule-shift': row,
    'maximum-quantities-attributes': maximum(120),
  });
  let isSaved = false;

  show(<PreApprovalForm shiftId={row.id} afterSave={() => (isSaved = true)} onCancel={() => {}} />);
  await user.type(await screen.findByRole('textbox', { name: /^Note/ }), 'Long ticket');
  preApproval.set({ 'maximum-quantities-attributes': maximum(90) });
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(isSaved).toBe(true));
  expect(preApproval.get('maximum-quantities-attributes')).toEqual(maximum(90));
  expect(preApproval.text('note')).toBe('Long ticket');
});

test('a new maximum of material is that of one of the materials of the job', async () => {
  const { show, user, db, row } = await start();
  const maximum = {
    quantity: 200,
    service_type_unit_of_measure_id: materialUnitOf(row),
    material_type_id: null,
  };
  const preApproval = db.add('time-card-pre-approvals', {
    'tender-job-schedule-shift': row,
    'maximum-quantities-attributes': [maximum],
  });

  show(<PreApprovalForm shiftId={row.id} afterSave={() => {}} onCancel={() => {}} />);
  await user.type(await screen.findByRole('textbox', { name: /Material/ }), '5');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(/Needs a material type to be selected/);
  await user.click(screen.getByRole('combobox', { name: /Material of/ }));
  const [option] = (await screen.findAllByRole('option')) as [HTMLElement];
  const [material] = db.where('material-types', { name: option.textContent });
  await user.click(option);
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() =>
    expect(preApproval.get('maximum-quantities-attributes')).toEqual([
      { ...maximum, quantity: 2005, material_type_id: Number(material?.id) },
    ]),
  );
});

test('a form without buttons is saved with Enter, and keeps the end that it hides', async () => {
  const { show, user, db, row } = await start();
  const end = db.calendar.minutesAfter(-30);
  const preApproval = db.add('time-card-pre-approvals', {
    'tender-job-schedule-shift': row,
    'explicit-end-at': end,
  });
  const afterSave = vi.fn();

  show(
    <PreApprovalForm
      shiftId={row.id}
      showButtons={false}
      isHidingEndAt
      afterSave={afterSave}
      onCancel={() => {}}
    />,
  );
  await user.type(await screen.findByRole('textbox', { name: /^Submit after/ }), '5{Enter}');

  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(preApproval.text('explicit-end-at')).toBe(end);
  expect(screen.queryByText('End')).toBeNull();
  expect(screen.queryByRole('button', { name: 'Update' })).toBeNull();
});

test('a new pre-approval begins with the note of the work start', async () => {
  const { show, db, row } = await start();
  db.add('service-events', {
    'tender-job-schedule-shift': row,
    kind: 'work_start_at',
    'occurred-at': row.get('start-at'),
    note: 'The plant opened late',
  });

  show(<PreApprovalForm shiftId={row.id} afterSave={() => {}} onCancel={() => {}} />);
  expect(await screen.findByRole('textbox', { name: /^Note/ })).toHaveValue('The plant opened late');
});

test('down time is no longer than the planned shift where the end is left open', async () => {
  const { show, user, db, row } = await start();
  const preApproval = db.add('time-card-pre-approvals', { 'tender-job-schedule-shift': row });

  show(<PreApprovalForm shiftId={row.id} afterSave={() => {}} onCancel={() => {}} />);
  await user.type(await screen.findByRole('textbox', { name: /^Down minutes/ }), '4000');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await screen.findAllByText(/longer than the time from start to end/);
  expect(preApproval.number('explicit-down-minutes')).toBe(0);
});

test('of two people who pre-approve a shift at once, the second is told', async () => {
  const { show, user, db, row, shift } = await start();

  show(<PreApprovalCard shift={shift} />);
  await user.click(await screen.findByRole('button', { name: 'Pre-approve' }));
  await user.type(await screen.findByRole('textbox', { name: /^Note/ }), 'Long ticket');
  db.add('time-card-pre-approvals', { 'tender-job-schedule-shift': row });
  await user.click(screen.getByRole('button', { name: 'Pre-approve' }));

  await screen.findByText(/Shift may only have one time card pre-approval/);
  expect(db.where('time-card-pre-approvals', { note: 'Long ticket' })).toHaveLength(0);
});

async function startOnSubmittedCard() {
  const piece = await start();
  const { show, user, db, row } = piece;
  const preApproval = db.add('time-card-pre-approvals', {
    'tender-job-schedule-shift': row,
    'should-automatically-create-and-submit': false,
  });
  const card = db.add('time-cards', { 'tender-job-schedule-shift': row, status: 'submitted' });
  const afterSave = vi.fn();

  const view = show(<PreApprovalForm shiftId={row.id} afterSave={afterSave} onCancel={() => {}} />);
  await user.click(await screen.findByRole('checkbox', { name: 'Apply this to the submitted card' }));

  return { ...piece, preApproval, card, afterSave, view };
}

test('a card that is taken back for a change is submitted again although the user has left', async () => {
  const { user, demo, preApproval, card, view } = await startOnSubmittedCard();
  const release = demo.faults.hold({ path: '/v1/time-card-unsubmissions' });

  await user.type(screen.getByRole('textbox', { name: /^Note/ }), 'Long ticket');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  view.unmount();
  release();

  await waitFor(() => expect(card.many('time-card-status-changes')).toHaveLength(2));
  expect([card.text('status'), preApproval.text('note')]).toEqual(['submitted', 'Long ticket']);
});

test('a card is submitted again although its hours, as they were before, would be refused', async () => {
  const { user, db, preApproval, card, afterSave, store } = await startOnSubmittedCard();
  card.set({ 'start-at': db.calendar.minutesAfter(-180), 'end-at': db.calendar.minutesAfter(120) });
  await store.find('time-card', card.id, { reload: true });
  const end = db.calendar.minutesAfter(-30);
  preApproval.set({ 'explicit-end-at': end });

  await user.type(screen.getByRole('textbox', { name: /^Note/ }), 'Left early');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect([card.text('status'), card.text('end-at')]).toEqual(['submitted', end]);
});

test('a card that was taken back for a refused save is submitted again by the retry', async () => {
  const { user, demo, card, afterSave } = await startOnSubmittedCard();
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/time-card-pre-approvals',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('Not now');
  expect(card.text('status')).toBe('editing');

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(card.many('time-card-status-changes').map((change) => change.text('comment'))).toEqual([
    'Unsubmitted for pre approval changes',
    'Submitted for pre approval changes',
  ]);
});

test.each([
  ['taken back', 'unsubmissions'],
  ['submitted again', 'submissions'],
])(
  'a card that was %s without a response is submitted in the end, and the form closes',
  async (_, actions) => {
    const { user, demo, store, preApproval, card, afterSave } = await startOnSubmittedCard();
    const save = () => user.click(screen.getByRole('button', { name: 'Update' }));
    demo.faults.add({ method: 'POST', path: `/v1/time-card-${actions}`, drop: 'response', times: 1 });

    await user.type(screen.getByRole('textbox', { name: /^Note/ }), 'Long ticket');
    await save();
    await screen.findByRole('alert');
    expect(afterSave).not.toHaveBeenCalled();

    // The page around the form refreshes itself.
    await store.find('time-card', card.id, { reload: true });
    await save();
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect([card.text('status'), preApproval.text('note')]).toEqual(['submitted', 'Long ticket']);
  },
);

test('a card that a colleague has rejected since the last try is not submitted again', async () => {
  const { user, demo, preApproval, card, afterSave } = await startOnSubmittedCard();
  demo.faults.add({ method: 'POST', path: '/v1/time-card-unsubmissions', drop: true, times: 1 });
  await user.type(screen.getByRole('textbox', { name: /^Note/ }), 'Long ticket');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByRole('alert');

  card.set({ status: 'rejected' });
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect([card.text('status'), preApproval.text('note')]).toEqual(['rejected', 'Long ticket']);
});

test('a trucker is told that it may not pre-approve, also after a failed question', async () => {
  const { show, demo, row } = await start('trucker');
  demo.faults.add({ path: /tender-job-schedule-shifts.*can_current_user/, status: 500, times: 1 });

  show(<PreApprovalForm shiftId={row.id} afterSave={() => {}} onCancel={() => {}} />);

  expect(await screen.findByText('You do not have permission to pre-approve a time card')).toBeDefined();
});

test('nobody may remove the pre-approval of an approved card', async () => {
  const { db, row, shift } = await start('admin');
  expect(await spawn(shift, () => canDestroyPreApproval(shift))).toBe(true);

  db.add('time-cards', { 'tender-job-schedule-shift': row, status: 'approved' });
  await shift.reload({ include: 'time-cards' });
  expect(await spawn(shift, () => canDestroyPreApproval(shift))).toBe(false);
});

test.each([
  [3, true],
  [19, false],
])('the defaults end a shift that began %i hours ago now: %s', async (hours, endsNow) => {
  const { app, shift } = await start();
  const preApproval = (await shift.getTimeCardPreApprovalTask.perform()) as TimeCardPreApproval;
  assign(preApproval, { explicitStartAt: addHours(app.use(Clock).now(), -hours), explicitEndAt: null });

  await spawn(shift, () => setTimeCardPreApprovalDefaults(preApproval));

  expect(Boolean(preApproval.explicitEndAt)).toBe(endsNow);
  for (const { quantity, defaultSet } of preApproval.maximumQuantitiesAttributes)
    expect(defaultSet).toBe(quantity !== null);
});
