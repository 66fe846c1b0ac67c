import { inZone } from '@lib/dates/instant';

/** A calendar year: 29 February gives 28 February. */
export function yearAfter(instant: Date, zone: string): Date {
  return inZone(instant, zone).plus({ years: 1 }).toJSDate();
}
