import { dayOf } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import type { Maybe } from '@lib/values/presence';
import { planZone, type ZonedPlan } from '@records/plans/plan-zone';

interface PlanDay extends ZonedPlan {
  startOn: Maybe<string>;
}

/** The time at the job. The day shows only when it is not the plan's; a template has none. */
export function formatShiftStart(at: Maybe<Date>, plan: PlanDay): string {
  const isOnPlansDay = !plan.startOn || (at && dayOf(at, planZone(plan)) === plan.startOn);

  return formatInZone(at, isOnPlansDay ? 'LT' : 'MMM D, h:mm A', planZone(plan));
}
