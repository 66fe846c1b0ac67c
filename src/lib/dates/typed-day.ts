import { Info } from 'luxon';
import { sortBy } from '../lists/sort-by';
import { padTwoDigits } from '../numbers/number-texts';
import type { Maybe } from '../values/presence';
import { addDays, addToDay, type Day, daysApart, isValidIsoDate } from './day';

const MONTHS = Info.months('long', { locale: 'en-US' }).map((name) => name.toLowerCase());

const HALF_A_YEAR = 183;

const FORMS = [
  /^(?<year>\d{4})[-/.](?<month>\d{1,2})[-/.](?<date>\d{1,2})$/,
  /^(?<month>\d{1,2})[-/.](?<date>\d{1,2})(?:[-/.](?<year>\d{4}|\d{2}))?$/,
  /^(?:[a-z]+,? +)?(?<month>[a-z]{3,})\.? *(?<date>\d{1,2})(?:st|nd|rd|th)?(?:,? +(?<year>\d{4}|\d{2}))?$/,
];

/**
 * Whether a day lies in the past or in the future. Today counts as both. An "upcoming" one, such as the day of a plan or the last day of a
 * price, lies in the future, but may be entered up to 60 days late: in January, "12/31" ends last year's price.
 */
export type DayTense = 'past' | 'future' | 'upcoming';

const MOST_DAYS_LATE = 60;

/**
 * Reads a typed day: "12/15/2026", "12/15" or "Dec 15". Without a year, the day nearest to today counts: "1/5"
 * typed in December means next month. With a tense, it is the nearest one in the past or in the future. The last day of a range that
 * begins on `since` is the nearest one from there on.
 */
export function parseDay(text: string, today: Day, tense?: DayTense, since?: Maybe<Day>): Day | undefined {
  const clean = text.trim().toLowerCase();
  const { month = '', date = '', year } = FORMS.map((form) => form.exec(clean)?.groups).find(Boolean) ?? {};
  const years = year ? [fullYear(year)] : [-1, 0, 1].map((years) => addToDay(today, { years }).slice(0, 4));
  const daysOff = (day: Day) => Math.abs(daysApart(today, day));

  function isMeant(day: Day): boolean {
    if (tense === 'past') return day <= today;
    if (tense) return day >= (tense === 'upcoming' ? addDays(today, -MOST_DAYS_LATE) : today);

    // "2/29" does not exist in most years. Do not take it for the next leap year's.
    return daysOff(day) <= HALF_A_YEAR;
  }

  const days = years
    .map((each) => `${each}-${padTwoDigits(monthNumber(month))}-${padTwoDigits(date)}`)
    .filter((day) => isValidIsoDate(day) && (year || isMeant(day)));

  return sortBy(days, (day) => !!since && day < since, daysOff)[0];
}

/** "26" means 2026, and "78" means 1978, for example a year of birth. */
function fullYear(year: string): string {
  if (year.length > 2) return year;

  return (year > '60' ? '19' : '20') + year;
}

/** Returns 0 if the text is no month. */
function monthNumber(text: string): number {
  return Number(text) || MONTHS.findIndex((name) => text && name.startsWith(text)) + 1;
}
