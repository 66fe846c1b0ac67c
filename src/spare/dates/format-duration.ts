import { padTwoDigits } from '@lib/numbers/number-texts';
import { toNumber, type Numeric } from '@lib/numbers/parse-number';
import { isPresent, type Maybe } from '@lib/values/presence';

const MINUTES_IN = { seconds: 1 / 60, minutes: 1, hours: 60, days: 1440 };

type DurationUnit = keyof typeof MINUTES_IN;

/** Splits a duration: 1,505 minutes are 1 day, 1 hour and 5 minutes. A value that is no number is a duration of 0. */
export function partsOfDuration(value: Maybe<Numeric>, unit: DurationUnit = 'minutes') {
  const seconds = Math.round((toNumber(value) ?? 0) * MINUTES_IN[unit] * 60);

  return {
    days: Math.trunc(seconds / 86_400),
    hours: Math.trunc(seconds / 3600) % 24,
    minutes: Math.trunc(seconds / 60) % 60,
    seconds: seconds % 60,
  };
}

/** Writes a duration for a column of figures: 150 minutes become "2h:30m", and 1,505 become "1d:1h:05m". */
export function formatMinutes(value: Maybe<Numeric>, unit?: DurationUnit): string {
  if (!isPresent(value)) return '';

  const number = toNumber(value) ?? 0;
  const { days, hours, minutes } = partsOfDuration(Math.abs(number), unit);
  return `${number < 0 ? '-' : ''}${days > 0 ? `${days}d:` : ''}${hours}h:${padTwoDigits(minutes)}m`;
}
