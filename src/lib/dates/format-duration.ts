import { formatNumber } from '../numbers/format-number';
import { toNumber, type Numeric } from '../numbers/parse-number';
import { isPresent, type Maybe } from '../values/presence';
import { inZone, isValidDate, secondsBetween, type Instant } from './instant';

/**
 * Writes a duration in minutes: 135 becomes "2h, 15min", and 45 becomes "45min". Cycle times and their drives do not use this.
 * They always show minutes, so that users can compare them.
 */
export function formatHoursMinutes(value: Maybe<Numeric>): string {
  const number = toNumber(value);
  if (number === null) return '';

  // Round first. Otherwise, 119.7 minutes would become "1h, 60min".
  const minutes = Math.round(number);
  const hours = Math.trunc(minutes / 60);
  return hours === 0
    ? `${formatNumber(minutes)}min`
    : `${hours}h, ${formatNumber(Math.abs(minutes % 60))}min`;
}

/** Returns a text such as "5 minutes ago" or "in 2 days". */
export function formatRelative(instant: Maybe<Instant>, now: Instant): string {
  if (!isPresent(instant) || !isValidDate(instant)) return '';
  if (Math.abs(secondsBetween(instant, now)) < 60) return 'just now';

  return inZone(instant, 'utc').toRelative({ base: inZone(now, 'utc') }) ?? '';
}
