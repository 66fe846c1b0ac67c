import { startOfMinute } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

/** Returns when a moved truck begins: at the plan's start, or now if the plan is under way. */
export function startOfMove({ startAt }: { startAt: Maybe<Date> }, now: Date): Date {
  const minute = startOfMinute(now);

  return startAt && startAt > minute ? startAt : minute;
}
