import type { LinkTarget } from '@core/router/link-target';
import type { Maybe } from '@lib/values/presence';
import { TRUCKER } from '@session/navigation/perspectives';
import type { Shift } from './shift';

/** Links a working shift's page under its trucker. The link works on any page. */
export function truckerShiftLink(
  shift: Shift,
  branchId: Maybe<string> = shift.jobScheduleShift?.brokerId,
): LinkTarget {
  return {
    to: `${TRUCKER}.shifts.show`,
    params: { branch_id: branchId ?? '', trucker_id: shift.acceptedTruckerId ?? '', shift_id: shift.id },
  };
}
