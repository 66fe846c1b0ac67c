import type { LinkTarget } from '@core/router/link-target';
import type { Maybe } from '@lib/values/presence';
import { TRUCKER } from '@session/navigation/perspectives';
import type { Shift } from './shift';

/** The trucker's page of a working shift, from anywhere. */
export function truckerShiftLink(
  shift: Shift,
  branchId: Maybe<string> = shift.jobScheduleShift?.brokerId,
): LinkTarget {
  return {
    to: `${TRUCKER}.shifts.show`,
    params: { branch_id: branchId ?? '', trucker_id: shift.acceptedTruckerId ?? '', shift_id: shift.id },
  };
}
