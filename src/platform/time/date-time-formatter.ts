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

/** The zone that the signed-in user has chosen, if any. The session provides it. */
export class UserZone extends Service {
  get timeZoneId(): Maybe<string> {
    return undefined;
  }
}

export interface DateTimeFormat {
  /** The zone of what is shown, such as a plan's; none for what belongs to no place. The user's own zone holds over it. */
  timeZone?: Zone;
  hideTimeZone?: boolean;
  /** Keeps the zone of what is shown, for a time that can be changed where it stands: it reads as it was typed. */
  asEntered?: boolean;
}

const isCalendarDay = (value: Maybe<Instant>): value is Day =>
  typeof value === 'string' && isValidIsoDate(value);

/** "LT", "lll" or "h:mm A", but not "ll" or "MMM D". What stands in brackets is text. */
const hasTimeOfDay = (pattern: string) => /[Hhm]|LT|[Ll]{3}/.test(pattern.replaceAll(/\[[^\]]*\]/g, ''));

/** Every time that a user reads goes through here. */
export class DateTimeFormatter extends Service {
  readonly #clock = this.use(Clock);

  /** The zone in which times are shown: the user's, else the one asked for, else the device's. */
  zoneFor(timeZone?: Zone): Zone {
    const { timeZoneId } = this.use(UserZone);

    return timeZoneId ? readersZone({ timeZoneId }) : timeZone || readersZone(this.#clock);
  }

  #zoneOf({ timeZone, asEntered }: DateTimeFormat): Zone {
    return (asEntered && timeZone) || this.zoneFor(timeZone);
  }

  /**
   * Names the zone of a time ("7:30 AM EST") unless it is both that of what is shown and that of all the reader's clocks. A
   * calendar day is never moved into a zone.
   */
  readonly format = (value: Maybe<Instant>, pattern: string, options: DateTimeFormat = {}): string => {
    if (isCalendarDay(value)) return formatDay(value, pattern);

    const zone = this.#zoneOf(options);
    const zones = compact<string>([this.#clock.timeZoneId, this.use(UserZone).timeZoneId, options.timeZone]);
    const namesZone =
      zones.some((other) => other !== zone) &&
      !options.hideTimeZone &&
      !pattern.endsWith('z') &&
      hasTimeOfDay(pattern) &&
      !this.use(LocalSettings).isOn(null, 'forceHideTimeZone');

    return formatInZone(value, namesZone ? `${pattern} z` : pattern, zone);
  };

  /**
   * "Mon, Dec 28" for a day and "Mon, Dec 28, 3:20 AM" for an instant, with the year only if it is another one. What is
   * printed or exported keeps its year: see `format`. A day alone names no zone, so it is always that of the place.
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

  /** A time on the clock of its place, for what stands among the place's own days and times. It names the zone likewise. */
  readonly formatInPlace = (value: Maybe<Instant>, pattern: string, timeZone: Zone): string =>
    this.format(value, pattern, { timeZone, asEntered: true });

  /** The end of a range: "11:30 PM", or "Mon 11:30 PM" where that is another day than the start's. */
  readonly formatEnd = (
    startAt: Maybe<Instant>,
    endAt: Maybe<Instant>,
    options: DateTimeFormat = {},
  ): string => {
    const zone = this.#zoneOf(options);
    const isOtherDay = startAt && endAt && dayOf(startAt, zone) !== dayOf(endAt, zone);

    return this.format(endAt, isOtherDay ? 'ddd LT' : 'LT', options);
  };

  /** "7:00 PM to Mon 3:30 AM". Both ends name their zone in the night when the clocks change. */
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

  /** "5 minutes ago". */
  readonly fromNow = (value: Maybe<Instant>): string => formatRelative(value, this.#clock.now());

  today(zone: Zone): Day {
    return dayOf(this.#clock.now(), zone);
  }

  /** Today on the reader's own clock, for what belongs to no place. */
  readersToday(): Day {
    return this.today(readersZone(this.#clock));
  }

  /** The day that an address names, or today. */
  dayOrToday(text: Maybe<string>, zone: Zone): Day {
    return validDay(text) ?? this.today(zone);
  }
}
