import { dayPartOfHour } from '@lib/dates/day-parts';
import { instantAt } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { planZone, type ZonedPlan } from './plan-zone';

export interface PlanStart extends ZonedPlan {
  readonly startOn: Maybe<string>;
  readonly startTime: Maybe<string>;
}

/** The written day and time as an instant; midnight without a time. */
export function computeStartAt(plan: PlanStart): Date | null {
  return plan.startOn ? instantAt(plan.startOn, plan.startTime || '00:00', planZone(plan)) : null;
}

/** The hour as written decides, so no zone is needed. */
export function isNightJob({ startOn, startTime }: PlanStart): boolean {
  return !!startOn && !!startTime && dayPartOfHour(Number.parseInt(startTime, 10)) === 'night';
}
