import { Info } from 'luxon';
import { sortBy } from '../lists/sort-by';
import { padTwoDigits } from '../numbers/number-texts';
import { addToDay, type Day, daysApart, isValidIsoDate } from './day';

const MONTHS = Info.months('long', { locale: 'en-US' }).map((name) => name.toLowerCase());

const HALF_A_YEAR = 183;

const FORMS = [
  /^(?<year>\d{4})[-/.](?<month>\d{1,2})[-/.](?<date>\d{1,2})$/,
  /^(?<month>\d{1,2})[-/.](?<date>\d{1,2})(?:[-/.](?<year>\d{4}|\d{2}))?$/,
  /^(?:[a-z]+,? +)?(?<month>[a-z]{3,})\.? *(?<date>\d{1,2})(?:st|nd|rd|th)?(?:,? +(?<year>\d{4}|\d{2}))?$/,
];

/**
 * Reads a day as people here write it: "12/15/2026", "12/15", "Dec 15". Without a year it is the one that lies
 * nearest to today, so "1/5" is next month's when it is written in December.
 */
export function parseDay(text: string, today: Day): Day | undefined {
  const clean = text.trim().toLowerCase();
  const { month = '', date = '', year } = FORMS.map((form) => form.exec(clean)?.groups).find(Boolean) ?? {};
  const years = year ? [fullYear(year)] : [-1, 0, 1].map((years) => addToDay(today, { years }).slice(0, 4));
  const daysOff = (day: Day) => Math.abs(daysApart(today, day));
  const days = years
    .map((each) => `${each}-${padTwoDigits(monthNumber(month))}-${padTwoDigits(date)}`)
    // "2/29" is no date of most years, and nobody means the next leap year by it.
    .filter((day) => isValidIsoDate(day) && (year || daysOff(day) <= HALF_A_YEAR));

  return sortBy(days, daysOff)[0];
}

/** "26" is 2026, and "78", the year of a birth, 1978. */
function fullYear(year: string): string {
  if (year.length > 2) return year;

  return (year > '60' ? '19' : '20') + year;
}

/** 0 for a text that names no month. */
function monthNumber(text: string): number {
  return Number(text) || MONTHS.findIndex((name) => text && name.startsWith(text)) + 1;
}
