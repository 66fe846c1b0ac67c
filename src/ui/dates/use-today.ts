import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

/** Today, in the device's zone unless another is given. */
export function useToday(zone?: string): Day {
  return useService(DateTimeFormatter).today(zone);
}
