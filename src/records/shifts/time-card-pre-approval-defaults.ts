import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { isSameInstant } from '@lib/dates/compare-dates';
import { startOfMinute } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { DEFAULT_PREMIUM_HOURS_QUANTITY } from '../units/service-type-unit-of-measure-quantity';

type Shift = RecordOf<'tender-job-schedule-shift'>;
type BillableUnit = RecordOf<'service-type-unit-of-measure'>;

export interface TimeCardPreApprovalDefaults {
  explicitStartAt: Date | null;
  explicitEndAt: Date | null;
  explicitDownMinutes: number | null;
  delayAutomaticSubmissionAfterHours: boolean | null;
  automaticSubmissionDelayMinutes?: number;
  maximumQuantitiesAttributes: { service_type_unit_of_measure_id: number; quantity: number | null }[];
}

/** Returns the default values for a new pre-approval. `shift` needs its totals, so load it with them. */
export function* timeCardPreApprovalDefaults(
  shift: Shift,
  workingShift: Shift,
): Flow<TimeCardPreApprovalDefaults> {
  const plannedShift = yield* workingShift.load('jobScheduleShift');
  const [job, customer] = plannedShift
    ? yield* all([plannedShift.load('job'), plannedShift.load('customer')])
    : [];
  const units = job ? yield* job.loadLatest('serviceTypeUnitOfMeasures') : [];
  yield* all(units.flatMap((unit) => [unit.load('serviceType'), unit.load('unitOfMeasure')]));

  const delayMinutes = customer?.defaultAutomaticSubmissionDelayMinutes;

  return {
    explicitStartAt: explicitStartOf(workingShift),
    explicitEndAt: workingShift.impliedEndAt,
    explicitDownMinutes: workingShift.downMinutesEstimate,
    delayAutomaticSubmissionAfterHours: customer?.defaultDelayAutomaticSubmissionAfterHours ?? null,
    // The customer's setting can be 0, but the server does not accept 0 here.
    ...(delayMinutes != null && { automaticSubmissionDelayMinutes: Math.max(delayMinutes, 1) }),
    maximumQuantitiesAttributes: units.filter(takesMaximum).map((unit) => ({
      service_type_unit_of_measure_id: Number(unit.id),
      quantity: proposedQuantity(unit, shift),
    })),
  };
}

/**
 * Returns the start to propose. If the check-in or another event tells another time than the plan, this is null, and the approver
 * must choose.
 */
function explicitStartOf({ startAt, impliedTimeCardStartAt: implied }: Shift): Date | null {
  if (!implied) return startAt ?? null;

  return startAt && isSameInstant(startOfMinute(implied), startOfMinute(startAt)) ? implied : null;
}

function takesMaximum(unit: BillableUnit): Maybe<boolean> {
  return (
    (unit.isQuantifiable && !unit.isTransportationHour) ||
    (unit.userCanAssign && unit.isSupplementalQuantifiable)
  );
}

function proposedQuantity(unit: BillableUnit, shift: Shift): number | null {
  if (unit.isTransportationPremiumHour) return DEFAULT_PREMIUM_HOURS_QUANTITY;
  if (unit.isTransportationHeldHour || unit.isTransportationMaintenanceHour) return 0;
  if (unit.isLoad || unit.isFuelSurchargeLoad)
    return shift.loadCountAccepted && Math.trunc(shift.loadCountAccepted);
  if (unit.isLoadMile) return shift.loadMilesAccepted;
  if (unit.isLoadMinute) return shift.loadMinutesAccepted;
  if (unit.isTonMile) return shift.tonMilesAccepted;
  if (unit.isTonMinute) return shift.tonMinutesAccepted;

  return unit.isTon ? shift.tons : null;
}
