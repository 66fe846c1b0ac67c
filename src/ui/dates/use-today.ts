import { useService } from '@core/services/use-service';
import { type Day, dayOf } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';

/** Today, in the device's zone unless another is given. */
export function useToday(zone = 'system'): Day {
  return dayOf(useService(Clock).now(), zone);
}
