import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { Candidate } from '../records/shift-candidates';

/** "6:10 PM Evening Patching". */
export function useShiftName({ startAt, timeZoneId, jobProductionPlan }: Candidate) {
  const time = useFormatDateTime()(startAt, 'LT', { timeZone: timeZoneId });

  return { time, name: `${time} ${jobProductionPlan?.jobName ?? 'shift'}` };
}
