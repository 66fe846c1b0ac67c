import { useService } from '@core/services/use-service';
import { DateTimeFormatter } from './date-time-formatter';

/** `formatDateTime(plan.startAt, 'LT', { timeZone: planZone(plan) })`. An `observer` follows the user's zone. */
export function useFormatDateTime(): DateTimeFormatter['format'] {
  return useService(DateTimeFormatter).format;
}
