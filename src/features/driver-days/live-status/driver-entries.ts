import type { RecordOf } from '@core/store/record-types';
import { pickByDate } from '@lib/dates/compare-dates';
import { formatJobLabel } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { humanize, titleize } from '@lib/text/casing';
import { compact, type Maybe } from '@lib/values/presence';
import type { StatusDriverDay } from './records/status-driver-day';
import type { StatusShift } from './records/status-shift';

type SiteEvent = RecordOf<'site-event'>;

/** Compares the starts, because a shift of the night before comes last in a driver's list. */
const lastBegunOf = (shifts: readonly StatusShift[], now: Date) =>
  pickByDate(
    shifts.filter((shift) => shift.hasBegunAt(now)),
    'startAt',
    'latest',
  );

/** One driver's shifts of the day. Details of the driver, such as the name, come from the first shift. */
export class DriverShiftsEntry {
  constructor(
    readonly driverId: string,
    readonly shifts: readonly StatusShift[],
  ) {}

  get truckerShiftSet(): StatusDriverDay | null {
    return this.shifts[0]?.truckerShiftSet ?? null;
  }

  get driverName(): string {
    return this.shifts[0]?.sellerOperationsContact?.name ?? 'Driver';
  }

  get formattedJobName(): string {
    return formatJobLabel(this.shifts[0]?.jobProductionPlan) || 'No plan';
  }

  /**
   * Returns the shift that the driver is on, or else the next one. A shift has no time card until the evening, so the driver may
   * have gone on to a later one.
   */
  currentShiftAt(now: Date): StatusShift | undefined {
    const active = this.shifts.filter((shift) => shift.isActiveAt(now));

    return lastBegunOf(active, now) ?? active[0];
  }

  /** Whether a shift has started without the driver. They need no call if they are at work on a later one. */
  isLateAt(now: Date): boolean {
    const lastBegunAt = lastBegunOf(this.shifts, now)?.startAt;

    return this.shifts.some(
      (shift) =>
        !!shift.startAt &&
        shift.startAt < now &&
        shift.isActiveAt(now) &&
        (!lastBegunAt || lastBegunAt < shift.startAt),
    );
  }

  /**
   * Returns the material site where the driver was last seen. Before the first load, this is the site where the driver is to
   * load.
   */
  materialSiteOf(event: Maybe<SiteEvent>): Maybe<{ id: string; name: Maybe<string> }> {
    if (event?.eventSite?.isA('material-site')) return event.eventSite;

    const tickets = this.truckerShiftSet?.materialTransactions ?? [];
    const last = pickByDate(tickets, 'transactionAt', 'latest');
    return last?.trip?.materialSite ?? this.shifts[0]?.job?.materialSites[0];
  }
}

type Describe = (entry: DriverShiftsEntry, event: Maybe<SiteEvent>) => Maybe<string>;

/** How the day's drivers can be grouped. Entries with one key stand together. */
export const GROUPINGS = {
  driverId: {
    label: 'By Driver',
    keyOf: ({ driverId }) => driverId,
    titleOf: ({ driverName }) => driverName,
  },
  truckerId: {
    label: 'By Trucker',
    keyOf: ({ truckerShiftSet }) => truckerShiftSet?.truckerId,
    titleOf: ({ truckerShiftSet }) => truckerShiftSet?.trucker?.companyName ?? 'No trucker',
  },
  materialSiteId: {
    label: 'By Material Site',
    keyOf: (entry, event) => entry.materialSiteOf(event)?.id,
    titleOf: (entry, event) => entry.materialSiteOf(event)?.name ?? 'No material site',
  },
  planId: {
    label: 'By Job',
    keyOf: ({ shifts }) => shifts[0]?.jobProductionPlan?.id,
    titleOf: ({ formattedJobName }) => formattedJobName,
  },
  siteEventType: {
    label: 'By Site Event',
    keyOf: (_entry, event) => event?.eventType,
    titleOf: (_entry, event) => (event?.eventType ? titleize(humanize(event.eventType)) : 'No Event'),
  },
} as const satisfies Record<string, { label: string; keyOf: Describe; titleOf: Describe }>;

export type Grouping = keyof typeof GROUPINGS;

export const isGrouping = (key: Maybe<string>): key is Grouping => Boolean(key && key in GROUPINGS);

export interface GroupHeading {
  /** Needed because two groups can have the same title. */
  key: string;
  title: string;
}

export interface DriverDayGroup extends GroupHeading {
  entries: readonly DriverShiftsEntry[];
}

/** Returns the group of a driver. `event` is the latest site event of the driver's day. */
export function groupHeadingOf(
  entry: DriverShiftsEntry,
  grouping: Grouping,
  event: Maybe<SiteEvent>,
): GroupHeading {
  const { keyOf, titleOf }: { keyOf: Describe; titleOf: Describe } = GROUPINGS[grouping];

  return { key: keyOf(entry, event) ?? '', title: titleOf(entry, event) ?? '' };
}

/** Groups the drivers, sorted by title. */
export function groupEntries(
  entries: readonly DriverShiftsEntry[],
  headingOf: (entry: DriverShiftsEntry) => GroupHeading,
): DriverDayGroup[] {
  const placed = entries.map((entry) => ({ entry, ...headingOf(entry) }));
  const groups = [...groupToMap(placed, ({ key }) => key)];

  return sortBy(
    groups.map(([key, members]) => ({
      key,
      title: members[0].title,
      entries: members.map(({ entry }) => entry),
    })),
    'title',
  );
}

/** Returns each driver day once. A driver may have two: last night's and tonight's. */
export const driverDaysOf = (shifts: readonly StatusShift[]): StatusDriverDay[] =>
  uniq(compact(shifts.map(({ truckerShiftSet }) => truckerShiftSet)));

/** Returns an entry for each driver, with the shifts in the order of their start. Shifts of a second driver day come last. */
export function entriesOf(shifts: readonly StatusShift[]): DriverShiftsEntry[] {
  const driven = shifts.filter(({ driverId }) => driverId);

  return [...groupToMap(driven, ({ driverId }) => driverId ?? '')].map(([driverId, ofDriver]) => {
    const [{ truckerShiftSet: day }] = ofDriver;

    return new DriverShiftsEntry(
      driverId,
      sortBy(ofDriver, (shift) => shift.truckerShiftSet !== day, 'startAt'),
    );
  });
}
