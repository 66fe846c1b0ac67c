import type { Row } from '@demo/database/row';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { startSession } from '@testing/start-session';
import { expect, it } from 'vitest';
import { TripMoves } from './trip-moves';

const commentsOf = (ticket: Row) =>
  ticket
    .many('material-transaction-status-changes')
    .slice(1)
    .map((change) => change.text('comment'));

async function startMove(status: string) {
  const { app, store, demo } = await startSession();
  const ticket = addLiveTicket(demo.db, status);
  const trip = await store.find('trip', addLiveTicket(demo.db, 'accepted').one('trip')?.id ?? '');

  return { store, demo, ticket, trip, formerTripId: ticket.one('trip')?.id ?? '', moves: app.use(TripMoves) };
}

it.each([
  ['submitted', 'submitted', []],
  ['rejected', 'submitted', ['Submitting after revising trip']],
  [
    'accepted',
    'accepted',
    ['Rejecting to change trip', 'Submitting after revising trip', 'Accepting after revising trip'],
  ],
])('adds a ticket that is %s to a trip, and deletes its empty one', async (status, endStatus, comments) => {
  const { demo, ticket, trip, formerTripId, moves } = await startMove(status);
  await moves.addTransactionToTrip(ticket.id, trip);

  expect([ticket.one('trip')?.id, ticket.text('status'), commentsOf(ticket)]).toEqual([
    trip.id,
    endStatus,
    comments,
  ]);
  expect(demo.db.find('trips', formerTripId)).toBeUndefined();
});

it('keeps a former trip that still carries another ticket', async () => {
  const { demo, ticket, trip, formerTripId, moves } = await startMove('submitted');
  const other = addLiveTicket(demo.db, 'accepted', { trip: formerTripId });
  await moves.addTransactionToTrip(ticket.id, trip);

  expect(other.one('tender-job-schedule-shift')).toBe(liveShiftOf(demo.db));
});

it("stops at a refused rejection, with the server's words", async () => {
  const { demo, ticket, trip, formerTripId, moves } = await startMove('accepted');
  demo.faults.add({ path: '/v1/material-transaction-rejections', status: 422, detail: 'Already invoiced' });

  await expect(Promise.resolve(moves.addTransactionToTrip(ticket.id, trip))).rejects.toThrow(
    'Already invoiced',
  );
  expect(ticket.one('trip')?.id).toBe(formerTripId);
});

it.each(['add', 'remove'])('shows that a ticket is rejected now, if the %s fails after that', async (way) => {
  const { store, demo, ticket, trip, moves } = await startMove('accepted');
  demo.faults.add({
    path: `/v1/material-transactions/${ticket.id}`,
    method: 'PATCH',
    status: 422,
    detail: 'Paid',
  });

  const move =
    way === 'add' ? moves.addTransactionToTrip(ticket.id, trip) : moves.removeTransactionFromTrip(ticket.id);
  await expect(Promise.resolve(move)).rejects.toThrow('Paid');
  expect(store.peek('material-transaction', ticket.id)?.status).toBe('rejected');
});

it('gives an accepted ticket a trip of its own, and leaves it submitted', async () => {
  const { demo, ticket, formerTripId, moves } = await startMove('accepted');
  await moves.removeTransactionFromTrip(ticket.id);

  const former = demo.db.get('trips', formerTripId);
  expect(ticket.one('trip')).not.toBe(former);
  for (const key of ['origin', 'destination', 'tender-job-schedule-shift'])
    expect(ticket.one(`trip.${key}`)).toBe(former.one(key));
  expect([ticket.text('status'), commentsOf(ticket)]).toEqual([
    'submitted',
    ['Rejecting to change trip', 'Accepting after changing trip'],
  ]);
});
