import { App } from '@core/services/app';
import { CHICAGO, DENVER, NEW_YORK, TOKYO } from '@testing/zones';
import { expect, test } from 'vitest';
import { Clock } from '../clock/clock';
import { provideStandIns } from '../provide-stand-ins';
import { LocalSettings } from '../storage/local-settings';
import { DateTimeFormatter, UserZone } from './date-time-formatter';

const AT = new Date('2024-01-16T05:30:00Z');

function start(deviceZone: string, userZone?: string) {
  class DeviceClock extends Clock {
    override readonly timeZoneId = deviceZone;
    override now = () => AT;
  }
  class ChosenZone extends UserZone {
    override get timeZoneId() {
      return userZone;
    }
  }

  const app = new App();
  provideStandIns(app);
  app.provide(Clock, () => new DeviceClock(app)).provide(UserZone, () => new ChosenZone(app));
  return { app, formatter: app.use(DateTimeFormatter) };
}

test.each([
  ['the user’s zone is named on a device elsewhere', CHICAGO, NEW_YORK, {}, '00:30 EST'],
  ['the device’s own zone is not named', NEW_YORK, NEW_YORK, {}, '00:30'],
  ['the user’s zone holds over the caller’s', CHICAGO, NEW_YORK, { timeZone: DENVER }, '00:30 EST'],
  ['… and is named if the caller’s is another', NEW_YORK, NEW_YORK, { timeZone: DENVER }, '00:30 EST'],
  [
    'what can be changed keeps the caller’s',
    NEW_YORK,
    NEW_YORK,
    { timeZone: DENVER, asEntered: true },
    '22:30 MST',
  ],
  [
    '… which is named for a user elsewhere',
    DENVER,
    NEW_YORK,
    { timeZone: DENVER, asEntered: true },
    '22:30 MST',
  ],
  ['the caller’s zone serves a user without one', CHICAGO, undefined, { timeZone: DENVER }, '22:30 MST'],
  ['the device’s zone serves last', CHICAGO, undefined, {}, '23:30'],
  ['the caller may hide the name', CHICAGO, NEW_YORK, { hideTimeZone: true }, '00:30'],
])('%s', (_, deviceZone, userZone, options, text) => {
  expect(start(deviceZone, userZone).formatter.format(AT, 'HH:mm', options)).toBe(text);
});

test.each([
  ['ll', 'Jan 16, 2024'],
  ['MMM D [at home]', 'Jan 16 at home'],
  ['lll', 'Jan 16, 2024 12:30 AM EST'],
  ['ddd [at] LT', 'Tue at 12:30 AM EST'],
])('"%s" reads "%s": only a time of day names its zone', (pattern, text) => {
  expect(start(CHICAGO, NEW_YORK).formatter.format(AT, pattern)).toBe(text);
});

test.each([
  ['is read a day later than the job’s', '2024-01-16T05:30:00Z', 'Tue 12:30 AM EST'],
  ['is read on the job’s day', '2024-01-16T04:30:00Z', '11:30 PM EST'],
])('a time that %s says so', (_, at, text) => {
  expect(start(NEW_YORK, NEW_YORK).formatter.format(at, 'LT', { timeZone: CHICAGO })).toBe(text);
});

test('a local setting hides every zone name', () => {
  const { app, formatter } = start(CHICAGO, NEW_YORK);
  app.use(LocalSettings).setSetting(null, 'forceHideTimeZone', true);

  expect(formatter.format(AT, 'HH:mm')).toBe('00:30');
});

test.each([
  ['2024-01-16T18:00:00Z', '11:30 PM to Tue 1:00 PM EST'],
  ['2024-01-16T04:45:00Z', '11:30 PM to 11:45 PM EST'],
  [null, '11:30 PM EST'],
])('a range that ends at %s is %s', (endAt, text) => {
  expect(start(CHICAGO, NEW_YORK).formatter.formatRange('2024-01-16T04:30:00Z', endAt)).toBe(text);
});

test('a range names the zone of both its ends in the night when the clocks change', () => {
  const { formatter } = start(CHICAGO, NEW_YORK);

  expect(formatter.formatRange('2024-11-03T02:00:00Z', '2024-11-03T09:00:00Z')).toBe(
    '10:00 PM EDT to Sun 4:00 AM EST',
  );
});

test('days stay what they are in every zone, and blanks stay blank', () => {
  const { formatter } = start(CHICAGO, 'Pacific/Honolulu');

  expect(formatter.format('2024-01-16', 'll')).toBe('Jan 16, 2024');
  expect(formatter.format('2024-01-16', 'dddd, D MMMM', { locale: 'es' })).toBe('martes, 16 enero');
  expect(formatter.format(null, 'LT')).toBe('');
  expect([formatter.readersToday(), formatter.today(TOKYO)]).toEqual(['2024-01-15', '2024-01-16']);
  expect(['2024-02-29', '2024-02-30', null].map((text) => formatter.dayOrToday(text, TOKYO))).toEqual([
    '2024-02-29',
    '2024-01-16',
    '2024-01-16',
  ]);
});

test.each([
  ['2024-01-16', {}, 'Tue, Jan 16'],
  ['2023-12-31', {}, 'Sun, Dec 31, 2023'],
  ['2024-01-01T05:30:00Z', {}, 'Sun, Dec 31, 2023, 11:30 PM'],
  ['2024-01-16T14:00:00Z', {}, 'Tue, Jan 16, 8:00 AM'],
  ['2024-01-16T14:00:00Z', { timeZone: NEW_YORK, isDayOnly: true }, 'Tue, Jan 16'],
  [null, {}, ''],
])('%s with %o reads "%s", with the year only if it is another one', (value, options, text) => {
  expect(start(CHICAGO, CHICAGO).formatter.formatWhen(value, options)).toBe(text);
});

test('a day alone is the day at the place, also for a user who has chosen another zone', () => {
  const { formatter } = start(DENVER, DENVER);
  const firstMoment = '2024-01-16T06:00:00Z';

  expect(formatter.formatWhen(firstMoment, { timeZone: CHICAGO, isDayOnly: true })).toBe('Tue, Jan 16');
  expect(formatter.formatWhen(firstMoment, { timeZone: CHICAGO })).toBe('Mon, Jan 15, 11:00 PM MST');
});
