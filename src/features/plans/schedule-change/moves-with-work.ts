import type { RecordOf } from '@core/store/record-types';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';

type Plan = RecordOf<'job-production-plan'>;

export function canChangeSchedule(plan: Plan): boolean {
  return !plan.isTemplateOnly && !plan.isScheduleLocked && OPEN_STATUSES.has(plan.status);
}

/** Returns true if the plan has shifts or a crew. They have times of their own, and only a schedule change moves them too. */
export function movesWithWork(plan: Plan): boolean {
  // A complete plan counts, too. Otherwise, a user could move it without its hours, which would stay on the former day.
  if (plan.isTemplateOnly || !(OPEN_STATUSES.has(plan.status) || plan.status === 'complete')) return false;

  return (
    plan.jobScheduleShifts.some((shift) => !shift.isNew && !shift.cancelledAt) ||
    [...plan.laborRequirements, ...plan.equipmentRequirements].some((position) => !position.isNew)
  );
}
