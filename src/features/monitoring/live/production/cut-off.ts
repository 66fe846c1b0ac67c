import { addDays, dayOf } from '@lib/dates/day';
import { instantAt, type TimeOfDay } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** That time today, or tomorrow when today's is past or before the plan's start. */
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

/** The cycle at which the trucks would deliver so many tons an hour. */
export function cycleForRate(targetRate: Maybe<number>, plan: Projecting): number | null {
  const target = Math.round(targetRate ?? 0);
  const { cycleMinsAvg, projectedProductionRate: rate } = plan;
  if (target <= 0 || !cycleMinsAvg || !rate) return null;

  return (Math.round(plan.cutOffAvgCycleMinutes ?? cycleMinsAvg) * rate) / target;
}
