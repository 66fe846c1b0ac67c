import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { groupToMap } from '@lib/lists/group-by';
import { medianWithZeros, sum, sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { METERS_PER_MILE } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { minutesOf, type Stretch } from '../tracks/track';
import { type Cycle, type CycleSite, siteKeyOf } from './construct-cycles';

/** The cycles of a lane, or of a part of it, such as one material. */
export interface CycleGroup {
  key: string;
  label: string;
  origin: CycleSite;
  destination: CycleSite;
  cycles: readonly Cycle[];
  validCycles: readonly Cycle[];
}

/** The ids of the records that a cycle must match. A blank filter matches all cycles. */
export interface CycleFilters {
  materialType?: Maybe<string>;
  materialSite?: Maybe<string>;
  jobSite?: Maybe<string>;
  project?: Maybe<string>;
}

export interface Drive {
  meters: number;
  minutes: number;
}

interface Grouping {
  keyOf: (cycle: Cycle, zone: Zone) => Maybe<string>;
  /** Returns the group's label. Without it, the key is the label. */
  labelOf?: (cycle: Cycle) => Maybe<string>;
}

const GROUPINGS = {
  date: { keyOf: ({ transaction: { transactionAt: at } }, zone) => at && dayOf(at, zone) },
  material: {
    keyOf: ({ materialType }) => materialType?.id,
    labelOf: ({ materialType }) => materialType?.displayName,
  },
  trucker: { keyOf: ({ shift }) => shift.trucker?.id, labelOf: ({ shift }) => shift.trucker?.companyName },
  driver: { keyOf: ({ shift }) => shift.driver?.id, labelOf: ({ shift }) => shift.driver?.name },
} satisfies Record<string, Grouping>;

/** The order in which a lane's row unfolds. */
export const CYCLE_GROUPING_KEYS = ['date', 'material', 'trucker', 'driver'] as const;

export function filterCycles(
  cycles: readonly Cycle[],
  { materialType, materialSite, jobSite, project }: CycleFilters,
): Cycle[] {
  const touches = ({ origin, destination }: Cycle, type: string, id: Maybe<string>) =>
    !id || [origin, destination].map(siteKeyOf).includes(`${type} ${id}`);

  return cycles.filter(
    (cycle) =>
      (!materialType || cycle.materialType?.id === materialType) &&
      (!project || cycle.project?.id === project) &&
      touches(cycle, 'material-site', materialSite) &&
      touches(cycle, 'job-site', jobSite),
  );
}

/** Groups cycles by origin and destination. */
export function lanesOf(cycles: readonly Cycle[]): CycleGroup[] {
  return groupsOf(
    cycles,
    ({ origin, destination }) => `${siteKeyOf(origin)}-${siteKeyOf(destination)}`,
    ({ origin, destination }) => joinPresent([origin.name, destination.name], ' to '),
  );
}

/** Groups cycles by a value. Cycles without that value form a group with an empty key. Dates are those of `zone`. */
export function groupCycles(cycles: readonly Cycle[], by: keyof typeof GROUPINGS, zone: Zone): CycleGroup[] {
  const { keyOf, labelOf }: Grouping = GROUPINGS[by];

  return groupsOf(cycles, (cycle) => keyOf(cycle, zone), labelOf);
}

function groupsOf(
  cycles: readonly Cycle[],
  keyOf: (cycle: Cycle) => Maybe<string>,
  labelOf = keyOf,
): CycleGroup[] {
  return [...groupToMap(cycles, (cycle) => keyOf(cycle) ?? '')].map(([key, group]) => ({
    key,
    label: labelOf(group[0]) ?? '',
    origin: group[0].origin,
    destination: group[0].destination,
    cycles: group,
    validCycles: group.filter(({ isValid }) => isValid),
  }));
}

/** Adds up the meters and the whole minutes of some drives. Returns undefined if there are none. */
export function driveOf(stretches: readonly Stretch[]): Drive | undefined {
  if (stretches.length === 0) return undefined;

  return { meters: sumBy(stretches, 'meters_travelled'), minutes: sumBy(stretches, minutesOf) };
}

/** Returns the average loaded or empty drive. Cycles without such a drive do not count. */
export function averageDrive(
  cycles: readonly Cycle[],
  leg: 'loadedDriveSegments' | 'unloadedDriveSegments',
): Drive | undefined {
  const drives = cycles.flatMap((cycle) => driveOf(cycle[leg]) ?? []);
  if (drives.length === 0) return undefined;

  return {
    meters: sumBy(drives, 'meters') / drives.length,
    minutes: sumBy(drives, 'minutes') / drives.length,
  };
}

export function getSpeedInMilesPerHour(drive: Drive | undefined): number | undefined {
  if (!drive || drive.meters <= 0 || drive.minutes <= 0) return undefined;

  return drive.meters / METERS_PER_MILE / (drive.minutes / 60);
}

/** Returns how long trucks waited at a site. The mean divides by all cycles, also those whose minutes are unknown. */
export function waitingAtSiteCycleSegments(site: CycleSite, all: readonly Cycle[]) {
  const here = siteKeyOf(site);
  const isHere = (end: CycleSite) => siteKeyOf(end) === here;
  const cycles = all.filter(({ origin, destination }) => isHere(origin) || isHere(destination));

  const known = cycles.flatMap(
    (cycle) => (isHere(cycle.origin) ? cycle.originMinutes : cycle.destinationMinutes) ?? [],
  );
  const minutes = known.length > 0 ? sum(known) : undefined;

  return {
    cycles,
    minutes,
    minutesMean: minutes && minutes / cycles.length,
    minutesMedian: minutes && medianWithZeros(known.map(Math.round)),
  };
}

/** Returns the averages of a group: the wait at both sites, and the drives between them. */
export function averagesOf({ origin, destination, validCycles }: CycleGroup) {
  return {
    originMinutes: waitingAtSiteCycleSegments(origin, validCycles).minutesMean,
    loaded: averageDrive(validCycles, 'loadedDriveSegments'),
    destinationMinutes: waitingAtSiteCycleSegments(destination, validCycles).minutesMean,
    unloaded: averageDrive(validCycles, 'unloadedDriveSegments'),
  };
}
