import { formatNumber } from '../numbers/format-number';
import { padTwoDigits } from '../numbers/number-texts';
import { toNumber, type Numeric } from '../numbers/parse-number';
import { isBlank, isPresent, type Maybe } from '../values/presence';
import { inZone, isValidDate, secondsBetween, type Instant } from './instant';

const SECONDS_PER = { seconds: 1, minutes: 60, hours: 3600, days: 86_400 };

export type DurationUnit = keyof typeof SECONDS_PER;

/** Splits the size of a duration, whatever its sign. What is not a number counts as no time. */
export function durationParts(
  value: Maybe<Numeric>,
  unit: DurationUnit = 'minutes',
): Record<DurationUnit, number> {
  // Rounded to the millisecond first, or 4.1 hours would come out a minute short.
  const total = Math.round(Math.abs(toNumber(value) ?? 0) * SECONDS_PER[unit] * 1000) / 1000;

  return {
    days: Math.floor(total / SECONDS_PER.days),
    hours: Math.floor(total / SECONDS_PER.hours) % 24,
    minutes: Math.floor(total / SECONDS_PER.minutes) % 60,
    seconds: Math.floor(total) % 60,
  };
}

/** 150 gives "2h:30m", 1505 gives "1d:1h:05m". */
export function formatMinutes(value: Maybe<Numeric>, unit: DurationUnit = 'minutes'): string {
  if (isBlank(value)) return '';

  const { days, hours, minutes } = durationParts(value, unit);
  const sign = Number(value) < 0 && days + hours + minutes > 0 ? '-' : '';
  return `${sign}${days > 0 ? `${days}d:` : ''}${hours}h:${padTwoDigits(minutes)}m`;
}

/** 135 gives "2h, 15min", 45 gives "45min". */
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
