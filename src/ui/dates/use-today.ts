import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

/** Today, in the device's zone unless another is given. */
export function useToday(zone?: Zone): Day {
  return useService(DateTimeFormatter).today(zone);
}
