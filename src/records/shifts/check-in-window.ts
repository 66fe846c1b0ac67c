import { addHours, addMinutes } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

export const CHECK_IN_LEAD_HOURS = 2;

export function earliestCheckInAt(shiftStartAt: Date): Date {
  return addHours(shiftStartAt, -CHECK_IN_LEAD_HOURS);
}

export function latestCheckInAt(shiftStartAt: Date): Date {
  return addHours(shiftStartAt, 24);
}

/** Returns true if a driver can check in to the shift at that time, or else why not. */
export function checkCheckInTime(occurredAt: Maybe<Date>, shiftStartAt: Maybe<Date>): true | string {
  if (!shiftStartAt) return 'Shift start at does not have a valid date';
  if (!occurredAt) return true;
  if (occurredAt < earliestCheckInAt(shiftStartAt))
    return 'Checkin cannot be earlier than 2 hours from the shift start';
  if (occurredAt > latestCheckInAt(shiftStartAt))
    return 'Checkin at cannot be after 24 hours from the shift start';

  return true;
}

/** Whether the driver was on time. For a start at 7:00, this includes 7:00:59. */
export function isCheckInOnTime(occurredAt: Maybe<Date>, shiftStartAt: Maybe<Date>): boolean {
  return Boolean(occurredAt && shiftStartAt && occurredAt < addMinutes(shiftStartAt, 1));
}
