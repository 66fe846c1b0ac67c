import type { Zone } from '@lib/dates/zone';
import { DateTime } from 'luxon';

export const COMPANY_TIME_ZONE = 'America/Chicago' as Zone;

const QUARTER_MS = 15 * 60_000;

/** A day as "YYYY-MM-DD", or as a number of days from today. */
type Day = string | number;

/** Days and times of the demo company, in the form in which they go on the wire. */
export class Calendar {
  readonly zone = COMPANY_TIME_ZONE;
  // Zone arithmetic is slow, and a large seed asks for the same few days and times again and again.
  readonly #known = new Map<string, string>();

  constructor(private readonly clock: () => Date) {}

  get now(): string {
    return this.clock().toISOString();
  }

  get today(): string {
    return this.dayOf(this.now);
  }

  /** `day(-1)` is yesterday; `day(7, someDay)` is a week after that day. */
  day(offset: number, from = this.today): string {
    return new Date(Date.parse(from) + offset * 86_400_000).toISOString().slice(0, 10);
  }

  /** The instant of a wall-clock time: `at(1, '07:30')` is tomorrow morning. */
  at(day: Day, time = '00:00', zone: string = this.zone): string {
    const local = `${typeof day === 'number' ? this.day(day) : day}T${time}`;
    return this.#remember(`${local} ${zone}`, () =>
      DateTime.fromISO(local, { zone }).toJSDate().toISOString(),
    );
  }

  dayOf(instant: string, zone: string = this.zone): string {
    const minute = Math.floor(Date.parse(instant) / 60_000);
    return this.#remember(`${minute} ${zone}`, () =>
      DateTime.fromMillis(minute * 60_000, { zone }).toFormat('yyyy-MM-dd'),
    );
  }

  /** `minutesAfter(-5)` is five minutes ago. */
  minutesAfter(minutes: number, instant = this.now): string {
    return new Date(Date.parse(instant) + minutes * 60_000).toISOString();
  }

  /** Like `minutesAfter`, but at the next quarter hour, because people plan no work for 9:06. */
  quarterAfter(minutes: number): string {
    return new Date(
      Math.ceil(Date.parse(this.minutesAfter(minutes)) / QUARTER_MS) * QUARTER_MS,
    ).toISOString();
  }

  #remember(key: string, compute: () => string): string {
    const value = this.#known.get(key) ?? compute();
    this.#known.set(key, value);
    return value;
  }
}
