import { minutesBetween } from '@lib/dates/instant';
import { lastSegment } from '@lib/labels/key-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { dasherize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import type { ObservedFragment } from '@records/plans/movements/driver-movement-observation';
import { type Stretch, stretchOf, type TimeRange } from '../tracks/track';

/** If a ticket is further than this from every stay at its origin, the truck's track does not show its haul. */
const MOST_MINUTES_FROM_VISIT = 30;

// These types have only the fields that the calculation needs, so records and light copies both fit.

export interface CycleSite {
  id: string;
  modelName: string;
  name: Maybe<string>;
}

export interface CycleShift {
  id: string;
  driver: Maybe<{ id: string; name: Maybe<string> }>;
  trucker: Maybe<{ id: string; companyName: Maybe<string> }>;
  timeCardStartAt?: Maybe<Date>;
  timeCardEndAt?: Maybe<Date>;
}

export interface CycleTicket {
  id: string;
  transactionAt: Maybe<Date>;
  ticketNumber?: Maybe<string>;
  materialType: Maybe<{ id: string; displayName: Maybe<string> }>;
  trip: Maybe<{
    origin: Maybe<CycleSite>;
    destination: Maybe<CycleSite>;
    tenderJobScheduleShift: Maybe<CycleShift>;
  }>;
}

/** The haul of one load from its origin to its destination, with the empty drive after it. */
export interface Cycle {
  origin: CycleSite;
  destination: CycleSite;
  shift: CycleShift;
  transaction: CycleTicket;
  materialType: CycleTicket['materialType'];
  project: Maybe<{ id: string }>;
  /** Whether positions were recorded all the way from the origin to the destination. */
  isValid: boolean;
  originSegments: readonly Stretch[];
  originMinutes: number | undefined;
  loadedDriveSegments: readonly Stretch[];
  destinationSegments: readonly Stretch[];
  destinationMinutes: number | undefined;
  unloadedDriveSegments: readonly Stretch[];
}

/** A truck's visit to a site: its stops there, and the drive to the next site. */
interface Visit extends TimeRange {
  siteKey: string;
  stays: Stretch[];
  driveAfter: Stretch[];
  /** Whether positions were recorded all the way to the next visit. */
  reachesNext: boolean;
}

/** Returns the type of a site, for records and light copies alike: "job-site". */
export const siteTypeOf = (site: CycleSite) => lastSegment(site.modelName);

/** Returns a key for a site. A job site and a material site can have the same id, so the key includes the type. */
export const siteKeyOf = (site: CycleSite) => `${siteTypeOf(site) ?? ''} ${site.id}`;

/** Returns a cycle for each ticket that has a shift, an origin and a destination. */
export function constructCyclesFromMovementFragments(
  plan: { project?: Maybe<{ id: string }> },
  tickets: readonly CycleTicket[],
  observation: Maybe<{ segmentMovementFragments: Maybe<readonly ObservedFragment[]> }>,
): Cycle[] {
  const fragments = groupToMap(observation?.segmentMovementFragments ?? [], ({ shift_id }) =>
    String(shift_id),
  );
  const visitsByShift = new Map([...fragments].map(([id, ofShift]) => [id, visitsOf(ofShift)]));
  const visitsWithTicket = new Set<Visit>();

  return tickets.flatMap((transaction) => {
    const { origin, destination, tenderJobScheduleShift: shift } = transaction.trip ?? {};
    if (!origin || !destination || !shift) return [];

    const visits = visitsByShift.get(shift.id) ?? [];
    const visitToOrigin = nearestVisit(visits, siteKeyOf(origin), transaction.transactionAt);
    const nextVisit = visitToOrigin && visits[visits.indexOf(visitToOrigin) + 1];
    const visitToDestination = nextVisit?.siteKey === siteKeyOf(destination) ? nextVisit : undefined;

    // If a load has two tickets, only the first one counts its minutes.
    const isFirst = !!visitToOrigin && !visitsWithTicket.has(visitToOrigin);
    if (visitToOrigin) visitsWithTicket.add(visitToOrigin);
    const [from, to] = isFirst ? [visitToOrigin, visitToDestination] : [];

    return {
      origin,
      destination,
      shift,
      transaction,
      materialType: transaction.materialType,
      project: plan.project,
      isValid: !!from && !!to && from.reachesNext && from.driveAfter.length > 0,
      originSegments: from?.stays ?? [],
      originMinutes: from && minutesAt(from),
      loadedDriveSegments: from && to ? from.driveAfter : [],
      destinationSegments: to?.stays ?? [],
      destinationMinutes: to && minutesAt(to),
      unloadedDriveSegments: to?.reachesNext ? to.driveAfter : [],
    };
  });
}

const minutesAt = ({ stays }: Visit) => sumBy(stays, ({ startAt, endAt }) => minutesBetween(startAt, endAt));

function visitsOf(fragments: readonly ObservedFragment[]): Visit[] {
  const stretches = fragments.flatMap((fragment) =>
    fragment.segments.map((each) => ({ fragment, stretch: stretchOf(each) })),
  );
  const visits: Visit[] = [];
  let fragmentOfLastStay: ObservedFragment | undefined;

  for (const { fragment, stretch } of sortBy(stretches, (each) => each.stretch.startAt)) {
    const last = visits.at(-1);
    if (stretch.is_driving) last?.driveAfter.push(stretch);
    if (stretch.is_driving || !stretch.model_name) continue;

    const siteKey = `${dasherize(stretch.model_name)} ${stretch.site_id ?? ''}`;
    const { startAt, endAt } = stretch;

    if (last?.siteKey === siteKey) {
      // A truck that moves within a site, or leaves it for a moment, is still on the same visit.
      last.stays.push(stretch);
      last.endAt = endAt;
      last.driveAfter = [];
    } else {
      if (last) last.reachesNext = fragmentOfLastStay === fragment;
      visits.push({ siteKey, startAt, endAt, stays: [stretch], driveAfter: [], reachesNext: false });
    }
    fragmentOfLastStay = fragment;
  }

  return visits;
}

function nearestVisit(visits: readonly Visit[], siteKey: string, at: Maybe<Date>): Visit | undefined {
  if (!at) return undefined;

  const minutesAway = ({ startAt, endAt }: Visit) =>
    Math.max(minutesBetween(at, startAt), minutesBetween(endAt, at));
  const inReach = visits.filter(
    (visit) => visit.siteKey === siteKey && minutesAway(visit) <= MOST_MINUTES_FROM_VISIT,
  );

  return sortBy(inReach, minutesAway)[0];
}
