import { startOfMinute } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

/** A truck that moves to a plan begins there with the plan, or now when the plan is under way. */
export function startOfMove({ startAt }: { startAt: Maybe<Date> }, now: Date): Date {
  const minute = startOfMinute(now);

  return startAt && startAt > minute ? startAt : minute;
}
