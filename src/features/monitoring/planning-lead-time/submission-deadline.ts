import { addDays, dayOf } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Whether a plan was submitted too late: after `maxHour` on the day before it starts, in the time zone of the job. */
export function isSubmittedLate(
  plan: { submittedAt: Maybe<Date>; startAtEffective: Maybe<Date> },
  zone: Zone,
  maxHour: number,
): boolean {
  const { submittedAt, startAtEffective } = plan;
  if (!submittedAt || !startAtEffective) return false;

  const dayBefore = addDays(dayOf(startAtEffective, zone), -1);
  return submittedAt > instantAt(dayBefore, `${String(maxHour).padStart(2, '0')}:00`, zone);
}
