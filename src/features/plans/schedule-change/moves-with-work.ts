import type { RecordOf } from '@core/store/record-types';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';

type Plan = RecordOf<'job-production-plan'>;

export function canChangeSchedule(plan: Plan): boolean {
  return !plan.isTemplate && !plan.isScheduleLocked && OPEN_STATUSES.has(plan.status);
}

/** Shifts and crew have times of their own. Only a schedule change takes them along when their plan moves. */
export function movesWithWork(plan: Plan): boolean {
  // One that is complete no longer moves at all, or its work would stay behind on the day.
  if (plan.isTemplate || !(OPEN_STATUSES.has(plan.status) || plan.status === 'complete')) return false;

  return (
    plan.jobScheduleShifts.some((shift) => !shift.isNew && !shift.cancelledAt) ||
    [...plan.laborRequirements, ...plan.equipmentRequirements].some((position) => !position.isNew)
  );
}
