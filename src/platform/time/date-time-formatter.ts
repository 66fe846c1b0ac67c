import { Service } from '@core/services/service';
import { dayOf, isValidIsoDate, validDay, type Day } from '@lib/dates/day';
import { formatRelative } from '@lib/dates/format-duration';
import { formatDay, formatInZone } from '@lib/dates/format-in-zone';
import type { Instant } from '@lib/dates/instant';
import { readersZone, type Zone } from '@lib/dates/zone';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '../clock/clock';
import { LocalSettings } from '../storage/local-settings';

/** The time zone that the user has chosen, if any. The session provides it. */
export class UserZone extends Service {
  get timeZoneId(): Maybe<string> {
    return undefined;
  }
}

export interface DateTimeFormat {
  /**
   * The time zone of the record, such as a plan's. Leave it out if the time belongs to no place. If the user has chosen a
   * zone, that one is used instead.
   */
  timeZone?: Zone;
  hideTimeZone?: boolean;
  /**
   * Always uses the record's time zone. Set this next to a field in which users edit the time, so that it reads as they typed it.
   */
  asEntered?: boolean;
  /** The language of the names of months and days, such as "es". By default, English. */
  locale?: string;
}

const isCalendarDay = (value: Maybe<Instant>): value is Day =>
  typeof value === 'string' && isValidIsoDate(value);

/**
 * Whether a pattern shows a time of day. "LT", "lll" and "h:mm A" do, but "ll" and "MMM D" do not. Text in
 * square brackets does not count.
 */
const hasTimeOfDay = (pattern: string) => /[Hhm]|LT|[Ll]{3}/.test(pattern.replaceAll(/\[[^\]]*\]/g, ''));

/** Writes every date and time that users read. */
export class DateTimeFormatter extends Service {
  readonly #clock = this.use(Clock);

  /** Returns the time zone in which to show times: the user's choice, else the given one, else the device's. */
  zoneFor(timeZone?: Zone): Zone {
    const { timeZoneId } = this.use(UserZone);

    return timeZoneId ? readersZone({ timeZoneId }) : timeZone || readersZone(this.#clock);
  }

  #zoneOf({ timeZone, asEntered }: DateTimeFormat): Zone {
    return (asEntered && timeZone) || this.zoneFor(timeZone);
  }

  /**
   * Writes a time, and adds its zone if a reader could misunderstand it: "7:30 AM EST". The zone is left out if the record, the
   * user and the device all have the same one. A calendar day never changes with the zone.
   *
   * A job in Chicago starts on Thursday at 11:30 PM, and its page says "Thursday". A reader in New York gets "Fri 12:30 AM EST".
   * Without the weekday, they would order the trucks for the night before.
   */
  readonly format = (value: Maybe<Instant>, pattern: string, options: DateTimeFormat = {}): string => {
    if (isCalendarDay(value)) return formatDay(value, pattern, options.locale);

    const zone = this.#zoneOf(options);
    const { timeZone: place = zone } = options;
    if (pattern === 'LT' && value && place !== zone && dayOf(value, place) !== dayOf(value, zone))
      return this.format(value, 'ddd LT', options);

    const zones = compact<string>([this.#clock.timeZoneId, this.use(UserZone).timeZoneId, options.timeZone]);
    const namesZone =
      zones.some((other) => other !== zone) &&
      !options.hideTimeZone &&
      !pattern.endsWith('z') &&
      hasTimeOfDay(pattern) &&
      !this.use(LocalSettings).isOn(null, 'forceHideTimeZone');

    return formatInZone(value, namesZone ? `${pattern} z` : pattern, zone, options.locale);
  };

  /**
   * Writes "Mon, Dec 28" for a day and "Mon, Dec 28, 3:20 AM" for a time. The year is added only if it is not the present one.
   * For prints and exports, which need the year, use `format`. A day is always in the time zone of the place.
   */
  readonly formatWhen = (
    value: Maybe<Instant>,
    { isDayOnly, ...asked }: DateTimeFormat & { isDayOnly?: boolean } = {},
  ): string => {
    const isDay = isDayOnly || isCalendarDay(value);
    const options = isDay ? { ...asked, asEntered: true } : asked;
    const [year, thisYear] = [value, this.#clock.now()].map((at) => this.format(at, 'YYYY', options));
    const day = year === thisYear ? 'ddd, MMM D' : 'ddd, MMM D, YYYY';

    return this.format(value, isDay ? day : `${day}, LT`, options);
  };

  /** Writes a time in the zone of its place, for every user. Use it next to other times of that place. */
  readonly formatInPlace = (value: Maybe<Instant>, pattern: string, timeZone: Zone): string =>
    this.format(value, pattern, { timeZone, asEntered: true });

  /**
   * Writes the end of a range: "11:30 PM", or "Mon 11:30 PM" if the range ends on another day. On a page for one day, pass that
   * day as `startAt`. Then last night's times have their weekday.
   */
  readonly formatEnd = (
    startAt: Maybe<Instant>,
    endAt: Maybe<Instant>,
    options: DateTimeFormat = {},
  ): string => {
    const zone = this.#zoneOf(options);
    const isOtherDay = startAt && endAt && dayOf(startAt, zone) !== dayOf(endAt, zone);

    return this.format(endAt, isOtherDay ? 'ddd LT' : 'LT', options);
  };

  /** Writes "7:00 PM to Mon 3:30 AM". If the clocks change in between, both times show their zone. */
  readonly formatRange = (
    startAt: Maybe<Instant>,
    endAt: Maybe<Instant>,
    options: DateTimeFormat = {},
  ): string => {
    const [before, after] = [startAt, endAt].map((at) => formatInZone(at, 'z', this.#zoneOf(options)));
    const hideTimeZone = (!!endAt && before === after) || options.hideTimeZone;
    const start = this.format(startAt, 'LT', { ...options, hideTimeZone });
    return joinPresent([start, this.formatEnd(startAt, endAt, options)], ' to ');
  };

  /** Writes "5 minutes ago". */
  readonly fromNow = (value: Maybe<Instant>): string => formatRelative(value, this.#clock.now());

  today(zone: Zone): Day {
    return dayOf(this.#clock.now(), zone);
  }

  /** Returns today's date on the user's device. Use it only for things that belong to no place. */
  readersToday(): Day {
    return this.today(readersZone(this.#clock));
  }

  /** Returns the day from an address. If it is missing or no real day, returns today. */
  dayOrToday(text: Maybe<string>, zone: Zone): Day {
    return validDay(text) ?? this.today(zone);
  }
}
