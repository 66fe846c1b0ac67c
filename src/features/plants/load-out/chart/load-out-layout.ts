import { earliest, latest, sortByDate } from '@lib/dates/compare-dates';
import { addMinutes, hoursBetween, type Instant } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { WireLoad } from '@records/plans/balances/wire-load';

export interface Period {
  startAt: Date;
  endAt: Date;
}

interface Row {
  height: number;
  padding?: number;
}

interface StackedChart {
  svgHeight: number;
  /** The rows from top to bottom. */
  rows: readonly Row[];
  padding: { bottom: number };
}

const HOURS_BETWEEN_PERIODS = 2;
const MOST_MIXES = 10;
const LONGEST_GAP_MINUTES = 30;

/** Joins the times of plans into periods. Plans with less than two hours between them belong to the same period. */
export function dayPeriods(times: readonly Period[]): Period[] {
  const periods: Period[] = [];

  for (const { startAt, endAt } of sortByDate(times, 'startAt')) {
    const open = periods.at(-1);

    if (!open || hoursBetween(open.endAt, startAt) >= HOURS_BETWEEN_PERIODS) periods.push({ startAt, endAt });
    else if (endAt > open.endAt) open.endAt = endAt;
  }

  return periods;
}

/** Returns the position of a row's top edge. */
export function rowTop({ svgHeight, rows, padding }: StackedChart, row: Row): number {
  const below = rows.slice(rows.indexOf(row));

  return svgHeight - sumBy(below, ({ height, padding: own = 0 }) => height + own) - padding.bottom;
}

interface MixLoad {
  at: Instant;
  materialType: { id: string; isAsphalt: boolean } | undefined;
}

export interface MixWindow extends Period {
  materialTypeId: string;
}

/** Returns the time for which the plant keeps each asphalt mix ready. */
export function asphaltProductionWindows(
  loads: readonly MixLoad[],
  { preBufferMinutes = 60, postBufferMinutes = 60 } = {},
): MixWindow[] {
  const ofMixes = groupToMap(
    loads.filter(({ materialType }) => materialType?.isAsphalt),
    ({ materialType }) => materialType?.id ?? '',
  );

  return [...ofMixes].flatMap(([materialTypeId, group]) => {
    const times = group.map(({ at }) => at);
    const [first, last] = [earliest(times), latest(times)];

    return first && last
      ? {
          materialTypeId,
          startAt: addMinutes(first, -preBufferMinutes),
          endAt: addMinutes(last, postBufferMinutes),
        }
      : [];
  });
}

/** Splits a period into intervals of some minutes. The last interval may end later than the period. */
export function intervalsOf({ startAt, endAt }: Period, minutes: number): Period[] {
  const intervals: Period[] = [];
  for (let start = startAt; start < endAt; start = addMinutes(start, minutes))
    intervals.push({ startAt: start, endAt: addMinutes(start, minutes) });

  return intervals;
}

/** Returns how many mixes need a silo during a part of the day. */
export function siloCount(windows: readonly Period[], slice: Period): number {
  return windows.filter(({ startAt, endAt }) => endAt >= slice.startAt && startAt < slice.endAt).length;
}

/** Returns the minutes between trucks in a part of the day, or undefined if no truck comes. */
export function minutesPerTruck(loads: readonly { at: Instant }[], slice: Period): number | undefined {
  const count = loads.filter(({ at }) => {
    const time = new Date(at);
    return time >= slice.startAt && time < slice.endAt;
  }).length;

  return count > 0 ? (Number(slice.endAt) - Number(slice.startAt)) / 60_000 / count : undefined;
}

/** How busy the plant is: which colour scale to use, and the position on it from 0 to 1. */
export interface Pressure {
  isWarning: boolean;
  position: number;
}

export function siloPressure(count: number, threshold?: number): Pressure {
  if (threshold && count >= threshold)
    return { isWarning: true, position: 0.5 + (count - threshold) / (MOST_MIXES - threshold) / 2 };

  return { isWarning: false, position: 0.1 + (0.45 * count) / MOST_MIXES };
}

export function truckPressure(frequency: number, threshold: number): Pressure {
  if (frequency === 0) return { isWarning: false, position: 0.05 };
  if (frequency > threshold)
    return {
      isWarning: false,
      position: 0.1 + (0.45 * (LONGEST_GAP_MINUTES - frequency)) / (LONGEST_GAP_MINUTES - threshold),
    };

  return { isWarning: true, position: 0.5 + (threshold - frequency) / threshold / 2 };
}

/** Returns a load's tons. They are positive if it arrives at the plant, and negative if it leaves. */
export function signedTons({ quantity, start_site_type }: WireLoad): number {
  const tons = toNumber(quantity) ?? 0;

  return start_site_type === 'MaterialSite' ? -tons : tons;
}

/** Adds up the tons of each material in the loads from the first to the one at `index`. */
export function shippedBefore(loads: readonly WireLoad[], index: number) {
  return [...groupToMap(loads.slice(0, index + 1), (load) => load.material_type_id)].map(([id, group]) => ({
    materialTypeId: id,
    loads: group.length,
    tons: sumBy(group, signedTons),
  }));
}

/** Groups neighbouring segments that have the same cost code. */
export function costCodePartitions<Item extends { costCode: { id: string } | null }>(
  segments: readonly Item[],
): Item[][] {
  const runs: Item[][] = [];

  for (const segment of segments) {
    const open = runs.at(-1);

    if (open?.[0] && open[0].costCode?.id === segment.costCode?.id) open.push(segment);
    else runs.push([segment]);
  }

  return runs;
}
