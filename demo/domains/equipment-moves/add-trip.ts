import type { Row, Rows } from '@demo/database/row';

/** Returns a branch's place by its name. Creates the place if it does not exist. */
export function placeOf(db: Rows, name: string, latitude: string, longitude: string): Row {
  return (
    db.where('equipment-movement-requirement-locations', { name })[0] ??
    db.add('equipment-movement-requirement-locations', { name, latitude, longitude, broker: 1 })
  );
}

export const yardOf = (db: Rows) => placeOf(db, 'Main Yard', '41.8931', '-88.2794');

/** Adds a move that brings a plan's machine from the yard before the work begins. */
export function addMove(need: Row, startAt: string): Row {
  const { db } = need;
  const [latitude, longitude] = [need.text('inbound-latitude'), need.text('inbound-longitude')];

  need.set({ 'requires-inbound-movement': true });
  return db.add('equipment-movement-requirements', {
    broker: 1,
    equipment: need.one('resource'),
    'inbound-requirement': need,
    origin: yardOf(db),
    destination: placeOf(db, need.one('job-production-plan')?.text('job-name') ?? '', latitude, longitude),
    'origin-at-min': startAt,
    'destination-at-max': need.get('start-at-effective'),
  });
}

/** Adds a trip that collects all of these machines at one place and drops each at its own. */
export function addTrip(moves: readonly Row[]): Row {
  const db = moves[0]?.db;
  if (!db) throw new Error('A trip needs moves');

  const plan = moves[0]?.one('inbound-requirement.job-production-plan');
  const trip = db.add('equipment-movement-trips', { broker: 1, 'job-number': plan?.get('job-number') });
  const places = [
    ...new Set([...moves.map((move) => move.one('origin')), ...moves.map((move) => move.one('destination'))]),
  ];

  for (const [index, location] of places.entries()) {
    const stop = db.add('equipment-movement-stops', { trip, location, 'sequence-index': index });

    for (const requirement of moves) {
      for (const kind of ['origin', 'destination'])
        if (requirement.one(kind) === location)
          db.add('equipment-movement-stop-requirements', { stop, requirement, kind });
    }
  }

  return trip;
}

export const stopsOf = (trip: Row) =>
  trip.many('stops').toSorted((a, b) => a.number('sequence-index') - b.number('sequence-index'));

export const movesOf = (trip: Row) => [...new Set(trip.many('stops.stop-requirements.requirement'))];
