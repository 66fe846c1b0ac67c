import type { Row } from '@demo/database/row';
import { MS_PER_MINUTE } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { LatLng } from '@platform/maps/geometry';

const MINUTES_BEFORE_FIRST_LOAD = 12;
const USUAL_DRIVE_MINUTES = 25;
const LAST_STAY_MINUTES = 10;
const LONGEST_STAY_MINUTES = 45;
const ROADSIDE_STOP_MINUTES = 4;

/** A stay or a drive. Times are epoch milliseconds. */
export interface Leg {
  start: number;
  end: number;
  from: LatLng;
  to: LatLng;
  isDriving: boolean;
  /** The site at which the truck stands. Undefined for a stop at the roadside. */
  site?: Row;
}

/**
 * The round of one load: the stay where it is loaded, the drive, the stay where it is dumped, and the way back if there is one.
 */
export interface Round {
  ticket: Row;
  loading: Leg;
  loaded: Leg[];
  unloading: Leg;
  empty: Leg[];
  /** After the last load of a shift that is under way, the truck goes back and waits for another. */
  waiting: Leg[];
}

export const minutes = (count: number) => count * MS_PER_MINUTE;
export const minutesOfLegs = (legs: readonly Leg[]) =>
  Math.round(legs.reduce((total, { start, end }) => total + end - start, 0) / MS_PER_MINUTE);

export const placeOf = (site: Row): LatLng => ({
  lat: site.number('address-latitude'),
  lng: site.number('address-longitude'),
});

/**
 * Returns the rounds that a truck must have driven to haul its shift's loads. Its track, site events, observations and live
 * position all follow from them, so they agree. The last round may reach into the future.
 */
export function roundsOf(shift: Row): Round[] {
  const hauls = sortBy(shift.many('trips.material-transactions').flatMap(haulOf), 'leftAt');
  const [now, shiftEnd] = [Date.parse(shift.db.calendar.now), Date.parse(shift.text('end-at'))];
  let arrivedAt = (hauls[0]?.leftAt ?? 0) - minutes(MINUTES_BEFORE_FIRST_LOAD);

  return hauls.map(({ ticket, origin, destination, leftAt, driveMinutes }, index) => {
    const next = hauls[index + 1];
    const cycleMinutes = next ? (next.leftAt - leftAt) / MS_PER_MINUTE : Infinity;
    const drive = Math.floor(Math.min(driveMinutes, cycleMinutes * 0.4));
    const wait = next
      ? Math.min(LONGEST_STAY_MINUTES, Math.round((cycleMinutes - 2 * drive) * 0.55))
      : LAST_STAY_MINUTES;

    const loading = stayAt(origin, arrivedAt, leftAt);
    const unloading = stayAt(destination, leftAt + minutes(drive), leftAt + minutes(drive + wait));
    const loaded = driveBetween(loading, unloading);
    arrivedAt = unloading.end + minutes(drive);

    const waiting = !next && now < shiftEnd ? [stayAt(origin, arrivedAt, Math.max(arrivedAt, now))] : [];
    const back = next ? [stayAt(next.origin, arrivedAt, next.leftAt)] : waiting;

    return {
      ticket,
      loading,
      loaded: index === 2 && Number(shift.id) % 4 === 1 ? withRoadsideStop(loaded) : [loaded],
      unloading,
      empty: back.map((stay) => driveBetween(unloading, stay)),
      waiting,
    };
  });
}

export function legsOf(rounds: readonly Round[]): Leg[] {
  return rounds.flatMap(({ loading, loaded, unloading, empty, waiting }) =>
    [loading, loaded, unloading, empty, waiting].flat(),
  );
}

/** Before the first leg the truck is at its start, and after the last at its end. */
export function positionAt(legs: readonly Leg[], time: number): LatLng | undefined {
  const leg = legs.find(({ end }) => time <= end) ?? legs.at(-1);
  if (!leg?.isDriving) return leg?.from;

  return along(leg, Math.min(1, Math.max(0, (time - leg.start) / (leg.end - leg.start || 1))));
}

function haulOf(ticket: Row) {
  const [origin, destination] = [ticket.one('trip.origin'), ticket.one('trip.destination')];
  const loadedAt = ticket.text('_loaded-at');
  if (!origin || !destination || !loadedAt) return [];

  const driveMinutes = ticket.one('trip')?.number('minutes') || USUAL_DRIVE_MINUTES;
  return { ticket, origin, destination, leftAt: Date.parse(loadedAt) + minutes(1), driveMinutes };
}

function stayAt(site: Row, start: number, end: number): Leg {
  return { start, end, site, from: placeOf(site), to: placeOf(site), isDriving: false };
}

function driveBetween(left: Leg, reached: Leg): Leg {
  return { start: left.end, end: reached.start, from: left.to, to: reached.from, isDriving: true };
}

function withRoadsideStop(drive: Leg): Leg[] {
  if (drive.end - drive.start < minutes(3 * ROADSIDE_STOP_MINUTES)) return [drive];

  const place = along(drive, 0.5);
  const start = drive.start + minutes(Math.floor((minutesOfLegs([drive]) - ROADSIDE_STOP_MINUTES) / 2));
  const stop = {
    start,
    end: start + minutes(ROADSIDE_STOP_MINUTES),
    from: place,
    to: place,
    isDriving: false,
  };

  return [{ ...drive, end: stop.start, to: place }, stop, { ...drive, start: stop.end, from: place }];
}

/** Roads bend, so the way there and the way back differ. */
function along({ from, to }: Leg, share: number): LatLng {
  const [north, east] = [to.lat - from.lat, to.lng - from.lng];
  const bend = 0.08 * Math.sin(share * Math.PI);

  return { lat: from.lat + north * share + east * bend, lng: from.lng + east * share - north * bend };
}
