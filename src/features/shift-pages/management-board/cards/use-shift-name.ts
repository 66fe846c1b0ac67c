import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import type { Candidate } from '../records/shift-candidates';

/** "6:10 PM Evening Patching". */
export function useShiftName(shift: Candidate) {
  const time = useFormatDateTime()(shift.startAt, 'LT', { timeZone: zoneOf(shift) });

  return { time, name: `${time} ${shift.jobProductionPlan?.jobName ?? 'shift'}` };
}
