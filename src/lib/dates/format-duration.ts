import { formatNumber } from '../numbers/format-number';
import { toNumber, type Numeric } from '../numbers/parse-number';
import { isPresent, type Maybe } from '../values/presence';
import { inZone, isValidDate, secondsBetween, type Instant } from './instant';

/**
 * How a duration is written: 135 gives "2h, 15min", 45 gives "45min". Only cycles and the drives in them, which are
 * compared, are counted in minutes however long they are.
 */
export function formatHoursMinutes(value: Maybe<Numeric>): string {
  const number = toNumber(value);
  if (number === null) return '';

  // Rounded first, or 119.7 minutes would come out as "1h, 60min".
  const minutes = Math.round(number);
  const hours = Math.trunc(minutes / 60);
  return hours === 0
    ? `${formatNumber(minutes)}min`
    : `${hours}h, ${formatNumber(Math.abs(minutes % 60))}min`;
}

/** "5 minutes ago", "in 2 days". */
export function formatRelative(instant: Maybe<Instant>, now: Instant): string {
  if (!isPresent(instant) || !isValidDate(instant)) return '';
  if (Math.abs(secondsBetween(instant, now)) < 60) return 'just now';

  return inZone(instant, 'utc').toRelative({ base: inZone(now, 'utc') }) ?? '';
}
