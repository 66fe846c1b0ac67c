import type { Shift } from '@features/shifts/frame/shift';
import type { SessionUser } from '@session/user/session-user';

/** Returns why the user may not assign a driver or a truck to a working shift, or undefined if they may. */
export function whyNotAssignable(shift: Shift, { isManagerOfTrucker }: SessionUser): string | undefined {
  if (shift.cancelledAt) return 'This shift has been cancelled.';
  if (!shift.tender?.isAccepted) return 'The trucker has not accepted this shift yet.';
  if (!isManagerOfTrucker) return 'Only those who manage the trucker can assign its drivers and trucks.';

  return undefined;
}
