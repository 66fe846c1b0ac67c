import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

export function useToday(zone: Zone): Day {
  return useService(DateTimeFormatter).today(zone);
}

/** Returns today's date where the reader is. Use it for things that belong to no place, and to mark today in a calendar. */
export function useReadersToday(): Day {
  return useService(DateTimeFormatter).readersToday();
}
