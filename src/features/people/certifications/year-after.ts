import { inZone } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';

/** Returns the time one year later. For February 29, that is February 28. */
export function yearAfter(instant: Date, zone: Zone): Date {
  return inZone(instant, zone).plus({ years: 1 }).toJSDate();
}
