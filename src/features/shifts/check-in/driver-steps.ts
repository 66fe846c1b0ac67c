import { acknowledgesAssignment } from '@records/shift-changes/acknowledges-assignment';
import { latestCheckInAt } from '@records/shifts/check-in-window';
import type { Shift } from '../frame/shift';
import { canCheckIn } from './check-in-rules';

const isSaved = ({ isNew }: { isNew: boolean }) => !isNew;

export function isAcknowledged(shift: Shift): boolean {
  const assignment = {
    driverId: shift.sellerOperationsContactId,
    assignedAt: shift.sellerOperationsContactAssignedAt,
  };

  return shift.currentDriverAssignmentAcknowledgements.some(
    (answer) => isSaved(answer) && acknowledgesAssignment(answer, assignment),
  );
}

/**
 * Whether the truck has yet to report for a working shift. A record that is still being saved does not count, so that
 * the form that saves it stays open for a refusal.
 */
export function awaitsArrival(shift: Shift, now: Date): boolean {
  if (shift.cancelledAt || !shift.startAt || now > latestCheckInAt(shift.startAt)) return false;

  const checkIn = shift.readyToWorkServiceEvent;
  return !(checkIn && isSaved(checkIn)) && !shift.timeCards.some(isSaved);
}

export function awaitsCheckIn(shift: Shift, user: { isAdmin: boolean; now: Date }): boolean {
  return awaitsArrival(shift, user.now) && canCheckIn(shift, user);
}
