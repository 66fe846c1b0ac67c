import { addHours, startOfMinute } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { expectedStartAt, type StartingPlan } from '@records/plans/plan-start';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';

/** Returns when a moved truck begins: now if the work is under way, or else when the work starts. Yesterday's work keeps its start. */
export function startOfMove({ startAt }: { startAt: Maybe<Date> }, now: Date): Date {
  const minute = startOfMinute(now);
  if (!startAt) return minute;

  const isUnderWay = startAt <= minute && minute < addHours(startAt, MAX_WORK_HOURS);
  return isUnderWay ? minute : startAt;
}

/** The same for a new shift of a plan. The plan may have no start time yet, but it has a day. */
export function startOfMoveTo(plan: StartingPlan, now: Date): Date {
  return startOfMove({ startAt: expectedStartAt(plan) }, now);
}
