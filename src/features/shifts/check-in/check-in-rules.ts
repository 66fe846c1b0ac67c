import { sortByDate } from '@lib/dates/compare-dates';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { isCheckInOnTime } from '@records/shifts/check-in-window';
import { MIN_HOURS_CAN_CHECK_OUT } from '@records/shifts/tender-job-schedule-shift';

interface Starting {
  startAt: Maybe<Date>;
}

/** A planned shift, or any copy of one. */
export interface CheckInShift extends Starting {
  acceptedBrokerTenderJobScheduleShift: Maybe<{
    readyToWorkServiceEvent: Maybe<{ occurredAt: Maybe<Date> }>;
  }>;
}

export function canCheckIn(
  { startAt }: Starting,
  { isAdmin, now }: { isAdmin: boolean; now: Date },
): boolean {
  return isAdmin || Boolean(startAt && now >= addHours(startAt, -MIN_HOURS_CAN_CHECK_OUT));
}

/** A shift that has checked in early is both in `checkedIn` and in `notStarted`. */
export function summarizeCheckIns<Shift extends CheckInShift>(shifts: readonly Shift[], now: Date) {
  const checkInOf = (shift: Shift) => shift.acceptedBrokerTenderJobScheduleShift?.readyToWorkServiceEvent;
  const hasStarted = ({ startAt }: Shift) => Boolean(startAt && startAt < now);

  const byStart = sortByDate(shifts, (shift) => shift.startAt);
  const checkedIn = shifts.filter(checkInOf);

  return {
    shiftsHaveStarted: shifts.some(hasStarted),
    checkedIn,
    notCheckedIn: byStart.filter((shift) => hasStarted(shift) && !checkInOf(shift)),
    notStarted: byStart.filter((shift) => !hasStarted(shift)),
    lateCheckIns: checkedIn.filter((shift) => !isCheckInOnTime(checkInOf(shift)?.occurredAt, shift.startAt)),
  };
}
