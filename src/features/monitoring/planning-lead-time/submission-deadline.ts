import { addDays, dayOf } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Whether it was submitted after that hour on the day before its start, in the zone of the work. */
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
