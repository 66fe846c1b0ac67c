import { addMinutes, minutesBetween } from '@lib/dates/instant';

const READ_OUT_LEAD_MINUTES = 5;

export interface Surplus {
  at: Date;
  practicalSurplus: number;
}

interface Segment {
  startAt: Date;
  /** Undefined for the last segment, which lasts until the plan ends. */
  endAt: Date | undefined;
  practicalSurplus: number;
}

/** Joins consecutive minutes with the same practical surplus. */
export function surplusSegments(balances: readonly Surplus[]): Segment[] {
  return balances
    .filter((balance, index) => balance.practicalSurplus !== balances[index - 1]?.practicalSurplus)
    .map(({ at, practicalSurplus }, index, openers) => ({
      startAt: at,
      endAt: openers[index + 1]?.at,
      practicalSurplus,
    }));
}

/** Returns the time at a place in the chart. `share` runs from 0 at the left to 1 at the right. */
export function timeUnderPointer(startAt: Date, endAt: Date, share: number): Date {
  return addMinutes(startAt, share * minutesBetween(startAt, endAt) - READ_OUT_LEAD_MINUTES);
}
