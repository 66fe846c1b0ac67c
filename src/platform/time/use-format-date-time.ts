import { useService } from '@core/services/use-service';
import { DateTimeFormatter } from './date-time-formatter';

/**
 * Use it like this: `formatDateTime(plan.startAt, 'LT', { timeZone: zoneOf(plan) })`. An `observer` redraws
 * when the user's time zone changes.
 */
export function useFormatDateTime(): DateTimeFormatter['format'] {
  return useService(DateTimeFormatter).format;
}

/** `formatWhen(comment.createdAt, { timeZone })` returns "Mon, Dec 28, 3:20 AM". Use it in lists and on cards. */
export function useFormatWhen(): DateTimeFormatter['formatWhen'] {
  return useService(DateTimeFormatter).formatWhen;
}

/** Writes a time in the zone of its place, for every user: `formatInPlace(booking.endAt, 'LT', zoneOf(booking))`. */
export function useFormatInPlace(): DateTimeFormatter['formatInPlace'] {
  return useService(DateTimeFormatter).formatInPlace;
}

/** `formatRange(card.startAt, card.endAtDate, { timeZone })` returns "7:00 PM to Mon 3:30 AM". */
export function useFormatRange(): DateTimeFormatter['formatRange'] {
  return useService(DateTimeFormatter).formatRange;
}
