import { addDays, dayOf } from '@lib/dates/day';
import { instantAt, type TimeOfDay } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Returns the next time at which the clock shows `time`, and not before the plan starts. */
export function cutOffTime(time: TimeOfDay, plan: { startAt: Maybe<Date>; zone: Zone }, now: Date): Date {
  const today = dayOf(now, plan.zone);
  const at = instantAt(today, time, plan.zone);

  return at < now || (plan.startAt && at < plan.startAt) ? instantAt(addDays(today, 1), time, plan.zone) : at;
}

interface Projecting {
  cycleMinsAvg: Maybe<number>;
  cutOffAvgCycleMinutes: Maybe<number>;
  projectedProductionRate: Maybe<number>;
}

/** Returns the cycle minutes that the trucks need for a rate in tons per hour. */
export function cycleForRate(targetRate: Maybe<number>, plan: Projecting): number | null {
  const target = Math.round(targetRate ?? 0);
  const { cycleMinsAvg, projectedProductionRate: rate } = plan;
  if (target <= 0 || !cycleMinsAvg || !rate) return null;

  return (Math.round(plan.cutOffAvgCycleMinutes ?? cycleMinsAvg) * rate) / target;
}
