import { dayOf } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

interface PlanDay {
  startOn: Maybe<string>;
  timeZoneId: Maybe<string>;
}

export function zoneOf(plan: PlanDay): string {
  return plan.timeZoneId ?? DEFAULT_TIME_ZONE_ID;
}

/** The time at the job. The day shows only when it is not the plan's. */
export function formatShiftStart(at: Maybe<Date>, plan: PlanDay): string {
  const isOnPlansDay = at && dayOf(at, zoneOf(plan)) === plan.startOn;

  return formatInZone(at, isOnPlansDay ? 'LT' : 'MMM D, h:mm A', zoneOf(plan));
}
