import type { Shift } from '@features/shifts/frame/shift';
import type { SessionUser } from '@session/user/session-user';

/** Why the user may not man a working shift, or nothing when they may. */
export function whyNotAssignable(shift: Shift, { isManagerOfTrucker }: SessionUser): string | undefined {
  if (shift.cancelledAt) return 'This shift has been cancelled.';
  if (!shift.tender?.isAccepted) return 'The trucker has not accepted this shift yet.';
  if (!isManagerOfTrucker) return 'Only those who manage the trucker can assign its drivers and trucks.';

  return undefined;
}
