import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { groupToMap } from '@lib/lists/group-by';
import { medianWithZeros, sum, sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { METERS_PER_MILE } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { minutesOf, type Stretch } from '../tracks/track';
import { type Cycle, type CycleSite, siteKeyOf } from './construct-cycles';

/** A lane, or a part of one. */
export interface CycleGroup {
  key: string;
  label: string;
  origin: CycleSite;
  destination: CycleSite;
  cycles: readonly Cycle[];
  validCycles: readonly Cycle[];
}

/** Ids. */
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

type Naming = (cycle: Cycle, zone: Zone) => readonly [key: Maybe<string>, label: Maybe<string>];

const GROUPINGS = {
  date: ({ transaction: { transactionAt: at } }, zone) => [at && dayOf(at, zone), at && dayOf(at, zone)],
  material: ({ materialType }) => [materialType?.id, materialType?.displayName],
  trucker: ({ shift: { trucker } }) => [trucker?.id, trucker?.companyName],
  driver: ({ shift: { driver } }) => [driver?.id, driver?.name],
} satisfies Record<string, Naming>;

/** A lane is drilled into in this order. */
export const CYCLE_GROUPING_KEYS = ['date', 'material', 'trucker', 'driver'] as const;

export function filterCycles(cycles: readonly Cycle[], filters: CycleFilters): Cycle[] {
  const touches = ({ origin, destination }: Cycle, type: string, id: Maybe<string>) =>
    !id || [origin, destination].map(siteKeyOf).includes(`${type} ${id}`);

  return cycles.filter(
    (cycle) =>
      (!filters.materialType || cycle.materialType?.id === filters.materialType) &&
      (!filters.project || cycle.project?.id === filters.project) &&
      touches(cycle, 'material-site', filters.materialSite) &&
      touches(cycle, 'job-site', filters.jobSite),
  );
}

/** One for each origin and destination, as first seen. */
export function lanesOf(cycles: readonly Cycle[]): CycleGroup[] {
  return groupsOf(cycles, ({ origin, destination }) => [
    `${siteKeyOf(origin)}-${siteKeyOf(destination)}`,
    joinPresent([origin.name, destination.name], ' to '),
  ]);
}

/** Cycles without the value form one group with an empty key and label. Dates are those of the zone. */
export function groupCycles(cycles: readonly Cycle[], by: keyof typeof GROUPINGS, zone: Zone): CycleGroup[] {
  const naming: Naming = GROUPINGS[by];

  return groupsOf(cycles, (cycle) => naming(cycle, zone));
}

function groupsOf(cycles: readonly Cycle[], naming: (cycle: Cycle) => ReturnType<Naming>): CycleGroup[] {
  return [...groupToMap(cycles, (cycle) => naming(cycle)[0] ?? '')].map(([key, group]) => ({
    key,
    label: naming(group[0])[1] ?? '',
    origin: group[0].origin,
    destination: group[0].destination,
    cycles: group,
    validCycles: group.filter(({ isValid }) => isValid),
  }));
}

/** Each stretch counts its whole minutes. Nothing without stretches. */
export function driveOf(stretches: readonly Stretch[]): Drive | undefined {
  if (stretches.length === 0) return undefined;

  return { meters: sumBy(stretches, 'meters_travelled'), minutes: sumBy(stretches, minutesOf) };
}

/** Over the cycles that have such a drive. */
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

/** The mean counts the cycles whose minutes are not known, too. */
export function waitingAtSiteCycleSegments(site: CycleSite, all: readonly Cycle[]) {
  const isHere = (end: CycleSite) => siteKeyOf(end) === siteKeyOf(site);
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

/** The four parts of a group's average cycle. */
export function averagesOf({ origin, destination, validCycles }: CycleGroup) {
  return {
    originMinutes: waitingAtSiteCycleSegments(origin, validCycles).minutesMean,
    loaded: averageDrive(validCycles, 'loadedDriveSegments'),
    destinationMinutes: waitingAtSiteCycleSegments(destination, validCycles).minutesMean,
    unloaded: averageDrive(validCycles, 'unloadedDriveSegments'),
  };
}
