import { addMinutes, minutesBetween } from '@lib/dates/instant';

const READ_OUT_LEAD_MINUTES = 5;

export interface Surplus {
  at: Date;
  practicalSurplus: number;
}

interface Segment {
  startAt: Date;
  /** The last one runs to the plan's end. */
  endAt: Date | undefined;
  practicalSurplus: number;
}

/** Joins the runs of minutes that have the same practical surplus. */
export function surplusSegments(balances: readonly Surplus[]): Segment[] {
  return balances
    .filter((balance, index) => balance.practicalSurplus !== balances[index - 1]?.practicalSurplus)
    .map(({ at, practicalSurplus }, index, openers) => ({
      startAt: at,
      endAt: openers[index + 1]?.at,
      practicalSurplus,
    }));
}

/** The time that is read out at a share, from 0 to 1, of the chart's width. */
export function timeUnderPointer(startAt: Date, endAt: Date, share: number): Date {
  return addMinutes(startAt, share * minutesBetween(startAt, endAt) - READ_OUT_LEAD_MINUTES);
}
