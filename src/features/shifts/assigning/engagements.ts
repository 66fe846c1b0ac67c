import { refusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { StoreRecord } from '@core/store/store-record';
import { isBefore } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { unableOf, whyUnable, type Worker } from '@lib/hauling/who-can-work';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { awayDuring, longestFirst } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import type { TimedShift } from '../frame/shift';

export type Absence = RecordOf<'resource-unavailability'>;

const FIELDS = {
  user: ['sellerOperationsContactId', 'sellerOperationsContactDraftId'],
  trailer: ['trailerId', 'trailerDraftId'],
} as const;

export type FleetKind = keyof typeof FIELDS;

/** Drivers who have worked all night need sleep before their next shift. */
const REST_HOURS = 10;

/** A working shift, or any copy of one. */
type Manned = TimedShift & { readonly endAt: Maybe<Date> } & Readonly<
    Record<(typeof FIELDS)[FleetKind][number], Maybe<string>>
  >;

/** The shifts and absences around a shift's time. */
export interface FleetDay<Shift> {
  /** When the new shift starts. Shifts that end long enough before it are not in its way. */
  readonly startAt?: Maybe<Date>;
  readonly shifts: readonly Shift[];
  readonly absences: readonly Absence[];
  /** Whether some shifts or absences could not be read. */
  readonly isUnsure?: boolean;
}

/** The reasons why a driver or a trailer cannot take a shift. */
export interface Engagements<Shift> {
  readonly shifts: readonly Shift[];
  /** The shifts to which the driver or the trailer is assigned only as a draft. */
  readonly drafts: readonly Shift[];
  readonly absences: readonly Absence[];
  /** The reason why it cannot take any work: "Suspended from driving". */
  readonly obstacle?: string;
  /** Whether there may be more reasons, because some could not be read. */
  readonly isUnsure?: boolean;
}

/** A driver, or a trailer with the tractor that pulls it. The server gives the tractor to the shift, too. */
interface Resource extends Worker {
  readonly id: string;
  readonly tractorId?: Maybe<string>;
  readonly tractor?: Maybe<Worker>;
}

/** Returns what keeps a driver or a trailer from a shift. All pages use this, so "free" means the same everywhere. */
export function engagementsOf<Shift extends Manned>(
  kind: FleetKind,
  resource: Resource,
  { startAt, shifts: all, absences, isUnsure }: FleetDay<Shift>,
): Engagements<Shift> {
  const [real, draft] = FIELDS[kind];
  const { id } = resource;
  const shifts = all.filter((shift) => !startAt || isInTheWay(kind, shift, startAt));

  return {
    shifts: shifts.filter((shift) => shift[real] === id),
    drafts: shifts.filter((shift) => shift[real] !== id && shift[draft] === id),
    absences: [...absencesOf(kind, id, absences), ...absencesOf('tractor', resource.tractorId, absences)],
    obstacle: whyUnable(resource) ?? unableOf({ Tractor: resource.tractor })[0],
    isUnsure,
  };
}

/**
 * Whether a shift keeps its driver or its trailer from a new one that starts at this time. All other shifts of the same day do. One
 * that began the night before does until it ends, and its driver then needs rest.
 */
function isInTheWay(kind: FleetKind, shift: Manned, newStartAt: Date): boolean {
  const { startAt, endAt } = shift;
  const zone = zoneOf(shift);
  if (!startAt || !endAt || dayOf(startAt, zone) >= dayOf(newStartAt, zone)) return true;

  return isBefore(newStartAt, kind === 'trailer' ? endAt : addHours(endAt, REST_HOURS));
}

export function isFree({ shifts, drafts, absences, obstacle }: Engagements<unknown>): boolean {
  return !obstacle && shifts.length === 0 && drafts.length === 0 && absences.length === 0;
}

type Work = Pick<Engagements<{ readonly id: string }>, 'shifts' | 'drafts'>;

const idsOf = (work: Work | undefined) =>
  [...(work?.shifts ?? []), ...(work?.drafts ?? [])].map(({ id }) => id);

/**
 * Fails if a driver or a trailer has other work that the user has not seen (`known`). A colleague may have just assigned it, or
 * the user may have chosen another time. The form then shows that work, so a second try succeeds.
 */
export function expectNoNewWork(work: Work | undefined, known: Work | undefined, noun = 'driver'): void {
  const knownIds = idsOf(known);

  if (idsOf(work).some((id) => !knownIds.includes(id)))
    throw refusal(`This ${noun} has another shift at that time.`);
}

export function absencesOf(kind: string, id: Maybe<string>, absences: readonly Absence[]): Absence[] {
  return longestFirst(absences.filter(({ resource }) => resource?.modelName === kind && resource.id === id));
}

/**
 * Returns who or what cannot come to some work: "Driver suspended from driving", "Trailer away: New brakes". Each key is the name that
 * the user reads.
 */
export function missingFrom(
  work: { readonly startAt: Date; readonly endAt: Date },
  zone: Zone,
  resources: Readonly<Record<string, Maybe<Worker & Pick<StoreRecord, 'id' | 'fullModelName'>>>>,
  absences: readonly Absence[] = [],
): string[] {
  const during = absences.filter(
    ({ startAt, endAt }) => (!startAt || startAt < work.endAt) && (!endAt || endAt > work.startAt),
  );
  const away = Object.entries(resources).flatMap(([name, resource]) => {
    const [absence] = resource ? absencesOf(resource.fullModelName, resource.id, during) : [];
    return absence
      ? [joinPresent([`${name} ${awayDuring(work, absence, zone)}`, absence.description], ': ')]
      : [];
  });

  return [...unableOf(resources), ...away];
}
