import { sortByDate } from '@lib/dates/compare-dates';
import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { type PacedPlan, getAdjustedEndAtDuration } from '@records/truck-states/shift-end-estimate';
import type { HauledShift } from '@records/truck-states/truck-cycles';

interface ShiftEndEstimate {
  endTime: Date;
  errors: string[];
  lastMaterialTransactionAt: Date;
  isLastTransactionAsphalt: boolean;
  timeForAsphaltTrip: number;
  shiftEndAt: Date;
}

/** Estimates from its tickets when a shift will end. Without tickets, there is no estimate. */
export function estimateShiftEnd(shift: HauledShift, plan: PacedPlan): ShiftEndEstimate | undefined {
  const tickets = sortByDate(shift.tickets, 'transactionAt');
  const last = tickets.at(-1);
  if (!last) return undefined;

  // Asphalt gets its ticket when it is loaded, so the last load still has to be delivered.
  const isLastTransactionAsphalt = last.materialType?.isAsphalt ?? false;
  const gap = wholeMinutesBetween((tickets.at(-2) ?? last).transactionAt, last.transactionAt);
  const handling = plan.getSegmentAttribute(last.transactionAt, 'productionMinutesPerTruck');
  const timeForAsphaltTrip = isLastTransactionAsphalt ? gap / 2 + 2 * handling : 0;

  const doneAt = addMinutes(last.transactionAt, timeForAsphaltTrip);
  const { duration, errors } = getAdjustedEndAtDuration(shift, doneAt, shift.impliedEndAt);

  return {
    endTime: addMinutes(doneAt, duration),
    errors,
    lastMaterialTransactionAt: last.transactionAt,
    isLastTransactionAsphalt,
    timeForAsphaltTrip,
    shiftEndAt: shift.impliedEndAt,
  };
}
