import type { RecordOf } from '@core/store/record-types';
import { floatEqual } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { ShortfallGroup } from '@records/driver-days/shortfall-groups';
import { overtimeOf, workedMinutes } from './overtime';

/**
 * A problem of a driver's day: it falls short of its minimum, its allocated shortfall no longer fits, its overtime is wrong, or its
 * cards overlap.
 */
export type DayGap = 'minimum' | 'allocation' | 'overtime' | 'overlap';

const ROUNDING_HOURS = 0.02;

interface Span {
  startAt: Maybe<Date>;
  /** The full date and time, because night work ends on the next day. */
  endAtDate: Maybe<Date>;
}

type DriverDay = RecordOf<'trucker-shift-set'>;

/** `ofDriver` are this day and the driver's others. Night work can overlap with the next day's cards, for example. */
export function gapsOf(day: DriverDay, ofDriver: readonly DriverDay[] = [day]): DayGap[] {
  const { tenderJobScheduleShifts: shifts, timeCards, pendingShortfallGroups } = day;
  const spans = timeCards.map((timeCard) => ({
    startAt: timeCard.startAt,
    endAt: timeCard.endAtDate,
    timeCard,
  }));
  const cards = ofDriver.flatMap((each) => each.timeCards);
  const { total, allocated } = overtimeOf(shifts, workedMinutes(spans) / 60);
  // If no shift has an overtime threshold, the overtime on the cards is taken as right.
  const hasThreshold = shifts.some(({ hoursAfterWhichOvertimeApplies: hours }) => hours);

  const gaps: [DayGap, boolean][] = [
    ['minimum', pendingShortfallGroups.length > 0],
    [
      'allocation',
      isAllocatedOtherwise(day.customerShortfallCalculationDetails, timeCards, 'amountCustomer') ||
        isAllocatedOtherwise(day.brokerShortfallCalculationDetails, timeCards, 'amountBroker'),
    ],
    ['overtime', hasThreshold && Math.abs(Math.max(0, total) - allocated) > ROUNDING_HOURS],
    ['overlap', timeCards.some((card) => cards.some((other) => other !== card && overlap(card, other)))],
  ];

  return gaps.filter(([, isThere]) => isThere).map(([gap]) => gap);
}

/** Whether the cards hold another shortfall than the day has. Their hours or rates have then changed since the allocation. */
function isAllocatedOtherwise(
  groups: readonly ShortfallGroup[],
  cards: DriverDay['timeCards'],
  amount: 'amountCustomer' | 'amountBroker',
): boolean {
  const allocated = groups.filter(({ is_shortfall_allocated: isAllocated }) => isAllocated);
  const lines = cards.flatMap((card) => card.serviceTypeUnitOfMeasureQuantities);
  const held = sumBy(
    lines.filter(({ isShortfall }) => isShortfall),
    amount,
  );

  return allocated.length > 0 && !floatEqual(held, sumBy(allocated, 'shortfall_amount'));
}

function overlap(a: Span, b: Span): boolean {
  if (!a.startAt || !a.endAtDate || !b.startAt || !b.endAtDate) return false;

  return a.startAt < b.endAtDate && b.startAt < a.endAtDate;
}
