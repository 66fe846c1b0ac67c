import { isPresent, type Maybe } from '../values/presence';
import { addDays, type Day, dayOf, endOfDay } from './day';
import { inZone, type Instant } from './instant';
import type { Zone } from './zone';

export type DayPart = 'day' | 'night';

/** The windows of day work and night work. Both hours are included, and the night runs past midnight. */
export const TIMES = [
  { label: 'day', startHour: 4, endHour: 14 },
  { label: 'night', startHour: 15, endHour: 3 },
] as const;

export function dayPartOfHour(hour: number): DayPart {
  const [day, night] = TIMES;
  return hour >= day.startHour && hour <= day.endHour ? day.label : night.label;
}

export function dayPartOf(instant: Instant, zone: Zone): DayPart {
  return dayPartOfHour(inZone(instant, zone).hour);
}

/** The day whose work is under way. Until the night is over, that is the day on which it began. */
export function workdayOf(instant: Instant, zone: Zone): Day {
  const day = dayOf(instant, zone);

  return inZone(instant, zone).hour < TIMES[0].startHour ? addDays(day, -1) : day;
}

/** Up to when a day's loads and events are looked for. Once it is past midnight, its night's work still brings some. */
export function endOfWorkday(day: Day, now: Instant, zone: Zone): Date {
  const isPastMidnight = workdayOf(now, zone) === day && dayOf(now, zone) > day;
  if (!isPastMidnight) return endOfDay(day, zone);

  return inZone(now, zone).set({ hour: TIMES[0].startHour }).startOf('hour').toJSDate();
}

export function isNightTime(instant: Maybe<Instant>, zone: Zone): boolean {
  return isPresent(instant) && dayPartOf(instant, zone) === 'night';
}
