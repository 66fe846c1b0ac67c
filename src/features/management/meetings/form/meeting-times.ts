import { type Day, dayOf, daysApart } from '@lib/dates/day';
import { addDaysInZone } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

interface Times {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
}

/** Returns the same times of day on another day. A meeting that ends after midnight still does so. */
export function timesOn(day: Day, { startAt, endAt }: Times, zone: Zone): Times {
  if (!startAt) return { startAt, endAt };

  const days = daysApart(dayOf(startAt, zone), day);

  return { startAt: addDaysInZone(startAt, days, zone), endAt: endAt && addDaysInZone(endAt, days, zone) };
}

export function problemWithTimes({ startAt, endAt }: Times): string | undefined {
  if (!endAt) return undefined;
  if (!startAt) return 'End at must be blank';

  return endAt < startAt ? 'Meeting end must be after start when present.' : undefined;
}
