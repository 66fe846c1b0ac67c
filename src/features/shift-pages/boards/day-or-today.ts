import { type Day, dayOf, isValidIsoDate } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import type { Clock } from '@platform/clock/clock';

/** An address may hold anything. */
export function dayOrToday(clock: Clock, text?: Maybe<string>): Day {
  return text && isValidIsoDate(text) ? text : dayOf(clock.now(), clock.timeZoneId);
}
