import { addDays, dayOf } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

interface Submitted {
  status: Maybe<string>;
  submittedAt: Maybe<Date>;
  startAtEffective: Maybe<Date>;
}

/**
 * Whether a plan was submitted after its deadline, or is still being edited then. The deadline is `maxHour` on the day before the
 * plan starts, in the time zone of the job.
 */
export function missesDeadline(
  { status, submittedAt, startAtEffective }: Submitted,
  { zone, maxHour, now }: { zone: Zone; maxHour: number; now: Date },
): boolean {
  const readyAt = status === 'editing' ? now : submittedAt;
  if (!readyAt || !startAtEffective) return false;

  const dayBefore = addDays(dayOf(startAtEffective, zone), -1);
  return readyAt > instantAt(dayBefore, `${String(maxHour).padStart(2, '0')}:00`, zone);
}
