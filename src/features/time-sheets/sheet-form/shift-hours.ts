import { isSameValue } from '@core/reactive/is-same-value';
import type { RecordOf } from '@core/store/record-types';
import { isBefore } from '@lib/dates/compare-dates';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { LineItemValues } from './line-item-form';

type DriverDay = RecordOf<'trucker-shift-set'>;

/** Returns the hours of a driver's shifts: those of the time card, or else of the schedule. */
export function hoursOfShifts({ tenderJobScheduleShifts }: DriverDay) {
  // The hours of a shift that was cancelled count only if its driver has entered them.
  const worked = tenderJobScheduleShifts.filter(
    (shift) => !shift.cancelledAt || shift.peek('timeCards').length > 0,
  );

  return worked.map((shift) => {
    const [card] = shift.peek('timeCards');
    const values = {
      startAt: card?.startAt ?? shift.startAt,
      endAt: card?.endAtDate ?? shift.endAt,
      implicitJobProductionPlanId: shift.jobProductionPlan?.id,
    };

    // A driver may have entered the start in the morning, and forgotten the end.
    return { values, downMinutes: card?.downMinutes, isPlanned: !card?.endAt };
  });
}

/**
 * Returns the plan on which a driver worked at the end of these hours. The server charges them to it, unless the user chooses another
 * plan.
 */
export function planIdAt(day: DriverDay, { startAt, endAt }: LineItemValues): Maybe<string> {
  const shifts = sortBy(hoursOfShifts(day), ({ values }) => values.startAt?.getTime());
  const worked = shifts.findLast(({ values }) => isBefore(values.startAt, endAt ?? startAt)) ?? shifts[0];

  return worked?.values.implicitJobProductionPlanId;
}

/** Whether the saved hours end with a shift's schedule, because the shift has no time card, or one without an end. */
export function hasOnlyPlanned(
  { tenderJobScheduleShifts }: DriverDay,
  { startAt, endAt }: RecordOf<'time-sheet-line-item'>,
): boolean {
  return tenderJobScheduleShifts.some((shift) => {
    if (!shift.hasReceived('timeCards')) return false;
    const [card] = shift.timeCards;

    return (
      !card?.endAt && isSameValue(card?.startAt ?? shift.startAt, startAt) && isSameValue(shift.endAt, endAt)
    );
  });
}
