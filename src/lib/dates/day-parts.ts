import { isPresent, type Maybe } from '../values/presence';
import { inZone, type Instant } from './instant';
import type { Zone } from './zone';

export type DayPart = 'day' | 'night';

/** The first and the last hour of day work and of night work. Both hours count, so day work is from 4:00 AM to 2:59 PM. */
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

export function isNightTime(instant: Maybe<Instant>, zone: Zone): boolean {
  return isPresent(instant) && dayPartOf(instant, zone) === 'night';
}
