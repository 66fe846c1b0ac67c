import { useService } from '@core/services/use-service';
import { DateTimeFormatter } from './date-time-formatter';

/** `formatDateTime(plan.startAt, 'LT', { timeZone: zoneOf(plan) })`. An `observer` follows the user's zone. */
export function useFormatDateTime(): DateTimeFormatter['format'] {
  return useService(DateTimeFormatter).format;
}

/** `formatWhen(comment.createdAt, { timeZone })`: "Mon, Dec 28, 3:20 AM". For lists and cards, where people read. */
export function useFormatWhen(): DateTimeFormatter['formatWhen'] {
  return useService(DateTimeFormatter).formatWhen;
}

/** Formats a time on the clock of its place, for every reader: `formatInPlace(booking.endAt, 'LT', zoneOf(booking))`. */
export function useFormatInPlace(): DateTimeFormatter['formatInPlace'] {
  return useService(DateTimeFormatter).formatInPlace;
}

/** `formatRange(card.startAt, card.endAtDate, { timeZone })`: "7:00 PM to Mon 3:30 AM". */
export function useFormatRange(): DateTimeFormatter['formatRange'] {
  return useService(DateTimeFormatter).formatRange;
}
