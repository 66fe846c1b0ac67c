import type { RecordOf } from '@core/store/record-types';
import type { Row } from '@demo/database/row';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { flashTexts } from '@testing/flash-texts';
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

  return {
    app,
    store,
    demo,
    ticket,
    trip,
    formerTripId: ticket.one('trip')?.id ?? '',
    moves: app.use(TripMoves),
  };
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

it('fails during an outage, also for a ticket whose history was never loaded', async () => {
  const { store, demo, ticket, trip, moves } = await startMove('submitted');
  await store.find('material-transaction', ticket.id);
  demo.faults.add({ path: '/v1/material-transactions', drop: true });

  await expect(Promise.resolve(moves.addTransactionToTrip(ticket.id, trip))).rejects.toThrow();
});

it.each(['add', 'remove'])(
  'shows that a ticket is rejected now but still on its shift, if the %s fails after that',
  async (way) => {
    const { store, demo, ticket, trip, moves } = await startMove('accepted');
    demo.faults.add({
      path: `/v1/material-transactions/${ticket.id}`,
      method: 'PATCH',
      status: 422,
      detail: 'Paid',
    });

    const move =
      way === 'add'
        ? moves.addTransactionToTrip(ticket.id, trip)
        : moves.removeTransactionFromTrip(ticket.id);
    await expect(Promise.resolve(move)).rejects.toThrow('Paid');
    expect(store.peek('material-transaction', ticket.id)?.status).toBe('rejected');
    expect(ticket.one('trip.tender-job-schedule-shift')).toBe(liveShiftOf(demo.db));
  },
);

it('gives an accepted ticket a trip of its own, and says that it is only submitted now', async () => {
  const { app, demo, ticket, formerTripId, moves } = await startMove('accepted');
  await moves.removeTransactionFromTrip(ticket.id);
  expect(flashTexts(app)).toEqual([expect.stringMatching(/was accepted.*Accept it again/)]);

  const former = demo.db.get('trips', formerTripId);
  expect(ticket.one('trip')).not.toBe(former);
  for (const key of ['origin', 'destination', 'tender-job-schedule-shift'])
    expect(ticket.one(`trip.${key}`)).toBe(former.one(key));
  expect([ticket.text('status'), commentsOf(ticket)]).toEqual([
    'submitted',
    ['Rejecting to change trip', 'Accepting after changing trip'],
  ]);
});

it.each([
  [
    'accepted',
    (moves: TripMoves, { id }: Row, trip: RecordOf<'trip'>) => moves.addTransactionToTrip(id, trip),
  ],
  ['submitted', (moves: TripMoves, { id }: Row) => moves.removeTransactionFromTrip(id)],
] as const)('a second try goes on from a refusal, and leaves the ticket %s', async (endStatus, move) => {
  const { app, demo, ticket, trip, moves } = await startMove('accepted');
  const refusal = { status: 422, detail: 'Locked', times: 1 };
  demo.faults.add({ method: 'PATCH', path: '/v1/material-transactions', ...refusal });

  await expect(Promise.resolve(move(moves, ticket, trip))).rejects.toThrow('Locked');
  expect(flashTexts(app)).toEqual([
    expect.stringContaining(`${ticket.text('ticket-number')} is rejected for now`),
  ]);
  await move(moves, ticket, trip);

  expect(ticket.text('status')).toBe(endStatus);
});

it('deletes an accepted ticket with its trip', async () => {
  const { store, demo, ticket, formerTripId, moves } = await startMove('accepted');

  await moves.deleteTransaction(await store.find('material-transaction', ticket.id));
  expect(demo.db.find('material-transactions', ticket.id)).toBeUndefined();
  expect(demo.db.find('trips', formerTripId)).toBeUndefined();
});

it.each(['submitted', 'accepted'])(
  'a ticket that is %s stays on its trip if the server refuses to delete it',
  async (status) => {
    const { store, demo, ticket, formerTripId, moves } = await startMove(status);
    demo.faults.add({ method: 'DELETE', path: '/v1/material-transactions', status: 422, detail: 'Invoiced' });
    const record = await store.find('material-transaction', ticket.id);

    await expect(Promise.resolve(moves.deleteTransaction(record))).rejects.toThrow('Invoiced');
    expect(ticket.one('trip')?.id).toBe(formerTripId);
  },
);

it.each(['submitted', 'accepted'])(
  'a ticket that was %s takes its trip along although its deletion got no response',
  async (status) => {
    const { store, demo, ticket, formerTripId, moves } = await startMove(status);
    demo.faults.add({ method: 'DELETE', path: '/v1/material-transactions', drop: 'response', times: 1 });
    const record = await store.find('material-transaction', ticket.id);

    await moves.deleteTransaction(record);
    expect(demo.db.find('trips', formerTripId) ?? null).toBeNull();
  },
);

it.each([
  [
    'deleted',
    (moves: TripMoves, ticket: RecordOf<'material-transaction'>) => moves.deleteTransaction(ticket),
  ],
  [
    'put on another trip',
    (moves: TripMoves, { id }: RecordOf<'material-transaction'>, trip: RecordOf<'trip'>) =>
      moves.addTransactionToTrip(id, trip),
  ],
] as const)('no empty trip stays if a ticket is %s and a response is lost', async (_, act) => {
  const { store, demo, ticket, trip, formerTripId, moves } = await startMove('editing');
  demo.faults.add({ method: 'PATCH', path: '/v1/material-transactions', drop: 'response', times: 1 });

  await act(moves, await store.find('material-transaction', ticket.id), trip);
  expect(demo.db.find('trips', formerTripId)).toBeUndefined();
});

it('counts a ticket as deleted although the server keeps its trip', async () => {
  const { app, demo, ticket, store, moves } = await startMove('submitted');
  demo.faults.add({ method: 'DELETE', path: '/v1/trips', status: 422, detail: 'Locked' });

  await moves.deleteTransaction(await store.find('material-transaction', ticket.id));
  expect(demo.db.all('material-transactions')).not.toContain(ticket);
  expect(flashTexts(app)).toContain('The ticket was deleted, but its trip still counts as a haul.');
});
