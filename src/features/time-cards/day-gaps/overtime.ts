import { sortByDate } from '@lib/dates/compare-dates';
import { type Instant, startOfMinute, toMillis, wholeMinutesBetween } from '@lib/dates/instant';
import { roundTo, safeDivide } from '@lib/numbers/arithmetic';
import { maxAtLeastZero, sum, sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface Quantity {
  quantity: Maybe<number>;
  isOvertimeHour: boolean;
}

interface Shift {
  hoursAfterWhichOvertimeApplies: Maybe<number>;
  timeCards: readonly { serviceTypeUnitOfMeasureQuantities: readonly Quantity[] }[];
}

export interface Overtime {
  /** The hours beyond the longest threshold of the shifts. Negative on a shorter day, and 0 without a threshold. */
  total: number;
  /** The overtime hours on the cards. */
  allocated: number;
}

interface Span {
  startAt: Maybe<Instant>;
  endAt?: Maybe<Instant>;
  timeCard?: Maybe<{ downMinutes?: Maybe<number> }>;
}

/**
 * Returns the minutes of all cards without their down minutes. If several cards have the same minute, it counts once. A card
 * without a start or an end counts as zero.
 */
export function workedMinutes(spans: readonly Span[]): number {
  let countedUntil = -Infinity;

  return sumBy(sortByDate(spans, 'startAt'), ({ startAt, endAt, timeCard }) => {
    if (!startAt || !endAt) return 0;

    // A card that starts or ends at a check-in also has its seconds, but cards count from minute to minute.
    const from = Math.max(toMillis(startOfMinute(startAt)), countedUntil);
    countedUntil = Math.max(toMillis(startOfMinute(endAt)), from);
    return Math.max(0, wholeMinutesBetween(from, countedUntil) - Math.round(timeCard?.downMinutes ?? 0));
  });
}

/** A threshold of 0 means that overtime does not apply. */
export function overtimeOf(shifts: readonly Shift[], totalHours: number): Overtime {
  const threshold = maxAtLeastZero(shifts.map((shift) => shift.hoursAfterWhichOvertimeApplies));
  const claimed = shifts
    .flatMap(({ timeCards }) => timeCards)
    .flatMap((card) => card.serviceTypeUnitOfMeasureQuantities)
    .filter(({ isOvertimeHour }) => isOvertimeHour);

  return { total: threshold ? totalHours - threshold : 0, allocated: sumBy(claimed, 'quantity') };
}

/**
 * Returns the overtime of each card. Pass the cards' hours in the order in which they were worked. The last hours of the day
 * are overtime, or with `isSplit` the same share of every card. 3 hours on cards of 8 and 4 hours give 0 and 3, or 2 and 1.
 */
export function shareOvertime(overtime: number, cardHours: readonly number[], isSplit: boolean): number[] {
  const total = sum(cardHours);
  let left = roundTo(Math.min(overtime, total), 2);

  return cardHours
    .toReversed()
    .map((hours, index) => {
      const isFirstOfDay = index === cardHours.length - 1;
      const part = isSplit && !isFirstOfDay ? roundTo(overtime * safeDivide(hours, total), 2) : hours;
      const taken = Math.min(part, left);
      left = roundTo(left - taken, 2);

      return taken;
    })
    .toReversed();
}
