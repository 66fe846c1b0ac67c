import { useService } from '@core/services/use-service';
import { type Day, dayOf } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';

/** Today, in the device's zone unless another is given. */
export function useToday(zone?: string): Day {
  const clock = useService(Clock);
  return dayOf(clock.now(), zone ?? clock.timeZoneId);
}
