import { inZone } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';

/** A calendar year: 29 February gives 28 February. */
export function yearAfter(instant: Date, zone: Zone): Date {
  return inZone(instant, zone).plus({ years: 1 }).toJSDate();
}
