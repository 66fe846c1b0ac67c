import type { DateTime } from 'luxon';
import { ordinal } from '../numbers/number-texts';
import { isPresent, type Maybe } from '../values/presence';
import type { Day } from './day';
import { inZone, type Instant } from './instant';
import type { Zone } from './zone';

type Writer = (time: DateTime) => string;

const luxon =
  (format: string): Writer =>
  (time) =>
    time.toFormat(format);

/** Luxon would create a new `Intl` formatter for each number. */
const padded =
  (read: (time: DateTime) => number, length = 2): Writer =>
  (time) =>
    String(read(time)).padStart(length, '0');

const hour12 = (time: DateTime) => time.hour % 12 || 12;

const preset =
  (pattern: string): Writer =>
  (time) =>
    write(time, pattern);

const meridiem: Writer = (time) => (time.hour < 12 ? 'AM' : 'PM');

/** The function that writes each token of a pattern. Text in square brackets is copied. */
const TOKENS: Record<string, Writer> = {
  YYYY: padded((time) => time.year, 4),
  YY: luxon('yy'),
  Q: luxon('q'),
  MMMM: luxon('MMMM'),
  MMM: luxon('MMM'),
  MM: padded((time) => time.month),
  M: (time) => String(time.month),
  DD: padded((time) => time.day),
  Do: (time) => ordinal(time.day),
  D: (time) => String(time.day),
  dddd: luxon('cccc'),
  ddd: luxon('ccc'),
  dd: (time) => time.toFormat('ccc').slice(0, 2),
  HH: padded((time) => time.hour),
  H: (time) => String(time.hour),
  hh: padded(hour12),
  h: (time) => String(hour12(time)),
  mm: padded((time) => time.minute),
  m: (time) => String(time.minute),
  ss: padded((time) => time.second),
  s: (time) => String(time.second),
  SSS: luxon('SSS'),
  A: meridiem,
  a: (time) => meridiem(time).toLowerCase(),
  z: (time) => time.offsetNameShort ?? '',
  Z: luxon('ZZ'),
  LT: preset('h:mm A'),
  LTS: preset('h:mm:ss A'),
  L: preset('MM/DD/YYYY'),
  LL: preset('MMMM D, YYYY'),
  LLL: preset('MMMM D, YYYY h:mm A'),
  LLLL: preset('dddd, MMMM D, YYYY h:mm A'),
  l: preset('M/D/YYYY'),
  ll: preset('MMM D, YYYY'),
  lll: preset('MMM D, YYYY h:mm A'),
  llll: preset('ddd, MMM D, YYYY h:mm A'),
};

const longestFirst = Object.keys(TOKENS).toSorted((a, b) => b.length - a.length);
const TOKEN_PATTERN = new RegExp(`\\[([^\\]]*)\\]|${longestFirst.join('|')}`, 'g');

function write(time: DateTime, pattern: string): string {
  return pattern.replace(
    TOKEN_PATTERN,
    (token, literal?: string) => literal ?? TOKENS[token]?.(time) ?? token,
  );
}

/**
 * Writes a time as the clocks in a zone show it. Returns "" if the time is missing or unreadable. For texts that users read, call
 * `DateTimeFormatter`, which knows the user's time zone.
 */
export function formatInZone(instant: Maybe<Instant>, pattern: string, zone: Zone, locale?: string): string {
  if (!isPresent(instant)) return '';

  const time = inZone(instant, zone);
  return time.isValid ? write(locale ? time.setLocale(locale) : time, pattern) : '';
}

/** Writes a calendar day. It needs no zone. */
export function formatDay(day: Maybe<Day>, pattern = 'll', locale?: string): string {
  return formatInZone(day, pattern, 'utc', locale);
}

/** Writes a time of day such as "06:30". By default, that is "6:30 AM". */
export function formatTimeOfDay(time: Maybe<string>, pattern = 'LT'): string {
  return formatInZone(time && `2000-01-01T${time}`, pattern, 'utc');
}

/** Returns "CST" in winter and "CDT" in summer. */
export function timeZoneAbbreviation(zone: Maybe<Zone>, at: Instant): string | undefined {
  return isPresent(zone) ? formatInZone(at, 'z', zone) : undefined;
}

/** "12/31/2024" gives "12/31". */
export function stripYear(text: string): string {
  return text.replace(/\/\d{4}$/, '');
}
