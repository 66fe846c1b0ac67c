import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

async function startWithTicket({ status = 'editing', isOnTrip = false } = {}) {
  const { store, demo } = await startServices();
  const { db } = demo;
  const shift = db.add('tender-job-schedule-shifts');
  const trip = isOnTrip ? db.add('trips', { 'tender-job-schedule-shift': shift }) : null;
  const row = db.add('material-transactions', { status, trip, 'transaction-at': db.calendar.now });

  const history = () =>
    row
      .many('material-transaction-status-changes')
      .map((change) => `${change.text('status')}: ${change.text('comment')}`);

  return { store, demo, shift, row, history, ticket: await store.find('material-transaction', row.id) };
}

it('counts only tons, and one getter never fetches them', async () => {
  const { demo, row, ticket } = await startWithTicket();
  for (const [unit, quantity] of [
    [3, 1],
    [2, 21.5],
  ]) {
    demo.db.add('material-unit-of-measure-quantities', {
      'material-transaction': row,
      'unit-of-measure': unit,
      quantity,
    });
  }

  expect(ticket.tonsViaGetter).toBe(0);
  expect(await ticket.loadTons()).toBe(21.5);
  expect(ticket.tonsViaGetter).toBe(21.5);
});

it.each([
  ['no inspection', undefined, false],
  ['a rejection', 1.5, false],
  ['nothing rejected', 0, true],
])(
  'all tons are accepted only if an inspection has rejected nothing: %s',
  async (_, tonsRejected, expected) => {
    const { store, demo, row, ticket } = await startWithTicket();
    const ofTicket = { 'material-transaction': row };
    demo.db.add('material-unit-of-measure-quantities', { ...ofTicket, 'unit-of-measure': 2, quantity: 21.5 });
    if (tonsRejected !== undefined)
      demo.db.add('material-transaction-inspection-rejections', {
        'material-transaction-inspection': demo.db.add('material-transaction-inspections', ofTicket),
        quantity: tonsRejected,
      });

    await ticket.loadTons();
    await store.query('material-transaction-inspection', { filter: { material_transaction: ticket.id } });
    expect(ticket.areAllTonsAccepted).toBe(expected);
  },
);

it('links a ticket through one new trip, then submits and accepts it', async () => {
  const { demo, shift, row, history, ticket } = await startWithTicket();
  const tripCount = demo.db.all('trips').length;

  expect(await ticket.setTenderJobScheduleShiftTask.perform(shift)).toBe(true);

  expect(demo.db.all('trips')).toHaveLength(tripCount + 1);
  expect(row.one('trip.tender-job-schedule-shift')).toBe(shift);
  expect(history()).toEqual([`submitted: Link shift: ${shift.id}`, `accepted: Link shift: ${shift.id}`]);
  expect(ticket.status).toBe('accepted');
});

it.each([true, false])('rejects a ticket that is unlinked (on a trip: %s)', async (isOnTrip) => {
  const { shift, row, history, ticket } = await startWithTicket({ status: 'accepted', isOnTrip });

  await ticket.setTenderJobScheduleShiftTask.perform();

  expect(row.one('trip.tender-job-schedule-shift')).toBeUndefined();
  expect(history()).toEqual([isOnTrip ? `rejected: Unlink shift: ${shift.id}` : 'rejected: Unlink shift']);
});

it('links without an action when the server allows none', async () => {
  const { shift, row, history, ticket } = await startWithTicket({ status: 'invalidated' });

  await ticket.setTenderJobScheduleShiftTask.perform(shift);

  expect(row.one('trip.tender-job-schedule-shift')).toBe(shift);
  expect(history()).toEqual([]);
});

it('stops at a refused save and keeps the shift that it had', async () => {
  const { demo, shift, history, ticket } = await startWithTicket({ status: 'accepted', isOnTrip: true });
  demo.faults.add({ method: 'PATCH', path: '/v1/trips', status: 422, detail: 'Invoiced' });

  expect(await ticket.setTenderJobScheduleShiftTask.perform()).toBe(false);

  expect(ticket.trip?.tenderJobScheduleShiftId).toBe(shift.id);
  expect(history()).toEqual([]);
});
