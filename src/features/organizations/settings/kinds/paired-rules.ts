import { roundTo } from '@lib/numbers/arithmetic';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';

const MINUTE = 60;
export const HOUR = 3600;
const DAY = 86_400;

const MIN_DAYS = 2;
const DEFAULT_LEAD_HOURS = 2;
const MIN_GPS_FREQUENCY_SECONDS = 600;

/** A setting of two attributes: a switch, and a stored value that matters only while the switch is on. */
export interface PairedRules<Stored, Entries> {
  /** Returns the first values of the inputs. */
  entriesOf: (stored: Maybe<Stored>) => Entries;
  /** Returns the value to save while the switch is on. */
  storedOf: (entries: Entries) => Stored | null;
  /** Returns the value to save while the switch is off. Undefined keeps the stored value. */
  storedWhenOff: (entries: Entries) => Maybe<Stored>;
  problemOf?: (entries: Entries) => Maybe<string>;
  /** Returns the text that follows "Yes, ". */
  describe: (stored: Stored) => string;
}

type Typed = number | null;

export const daysThreshold: PairedRules<number, { days: Typed }> = {
  entriesOf: (seconds) => ({ days: seconds ? seconds / DAY : null }),
  storedOf: ({ days }) => (days ?? 0) * DAY,
  storedWhenOff: () => undefined,
  problemOf: ({ days }) =>
    days && Number.isInteger(days) && days >= MIN_DAYS ? null : `Enter ${MIN_DAYS} or more whole days.`,
  describe: (seconds) => `after ${countOf(roundTo(seconds / DAY, 1), 'day')}`,
};

export const gpsFrequency: PairedRules<number, { hours: Typed; minutes: Typed }> = {
  entriesOf: (seconds) => hoursAndMinutes(seconds ?? 0),
  storedOf: ({ hours, minutes }) => Math.round((hours ?? 0) * HOUR + (minutes ?? 0) * MINUTE) || null,
  storedWhenOff: () => null,
  problemOf(entries) {
    const seconds = gpsFrequency.storedOf(entries);
    return seconds && seconds < MIN_GPS_FREQUENCY_SECONDS ? 'The shortest interval is 10 minutes.' : null;
  },
  describe: (seconds) => `every ${durationText(seconds)}`,
};

export const notifyWithHours: PairedRules<number, { hours: Typed }> = {
  entriesOf: (seconds) => ({ hours: seconds ? seconds / HOUR : DEFAULT_LEAD_HOURS }),
  storedOf: ({ hours }) => Math.round((hours ?? 0) * HOUR),
  storedWhenOff: () => null,
  problemOf: ({ hours }) => (hours && hours > 0 ? null : 'Enter the hours.'),
  describe: (seconds) => `${durationText(seconds)} ahead`,
};

export const expectingWithDate: PairedRules<string, { date: string | null }> = {
  entriesOf: (date) => ({ date: date ?? null }),
  storedOf: ({ date }) => date,
  storedWhenOff: () => null,
  describe: (date) => `from ${date}`,
};

export const audit: PairedRules<string, { date: string | null }> = {
  ...expectingWithDate,
  storedWhenOff: ({ date }) => date,
  problemOf: ({ date }) => (date ? null : 'Choose the day on which auditing starts.'),
};

/** Returns a text such as "1 hour 30 minutes". */
export function durationText(seconds: number): string {
  const { hours, minutes } = hoursAndMinutes(seconds);

  return joinPresent(
    [hours ? countOf(hours, 'hour') : '', minutes || !hours ? countOf(minutes, 'minute') : ''],
    ' ',
  );
}

function hoursAndMinutes(seconds: number) {
  return { hours: Math.trunc(seconds / HOUR), minutes: Math.trunc((seconds % HOUR) / MINUTE) };
}
