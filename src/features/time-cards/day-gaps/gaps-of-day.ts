import type { RecordOf } from '@core/store/record-types';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import { overtimeOf, workedMinutes } from './overtime';

/** What the cards of a driver's day may lack, or have too much of, when they are approved or billed. */
export type DayGap = 'minimum' | 'overtime' | 'overlap';

/** Less is what the rounding of hours leaves. */
const LEAST_HOURS = 0.02;

interface Span {
  startAt: Maybe<Date>;
  /** The instant, which for night work is on the next day. */
  endAtDate: Maybe<Date>;
}

type DriverDay = RecordOf<'trucker-shift-set'>;

/** The cards of a day may also overlap those of the driver's other days of that date. */
export function gapsOf(day: DriverDay, ofThatDate: readonly DriverDay[] = [day]): DayGap[] {
  const { tenderJobScheduleShifts: shifts, timeCards, pendingShortfallGroups } = day;
  const spans = timeCards.map((timeCard) => ({
    startAt: timeCard.startAt,
    endAt: timeCard.endAtDate,
    timeCard,
  }));
  const { total, allocated } = overtimeOf(shifts, workedMinutes(spans) / 60);
  // Where no shift has a threshold, overtime is what a card says.
  const hasThreshold = shifts.some(({ hoursAfterWhichOvertimeApplies: hours }) => hours);

  const gaps: [DayGap, boolean][] = [
    ['minimum', pendingShortfallGroups.length > 0],
    ['overtime', hasThreshold && Math.abs(Math.max(0, total) - allocated) > LEAST_HOURS],
    ['overlap', overlap(ofThatDate.flatMap((each) => each.timeCards))],
  ];

  return gaps.filter(([, isThere]) => isThere).map(([gap]) => gap);
}

function overlap(cards: readonly Span[]): boolean {
  let latestEnd: Date | undefined;

  return sortByDate(cards, 'startAt').some(({ startAt, endAtDate }) => {
    if (!startAt || !endAtDate) return false;

    const isWithin = latestEnd !== undefined && startAt < latestEnd;
    if (!latestEnd || endAtDate > latestEnd) latestEnd = endAtDate;

    return isWithin;
  });
}
