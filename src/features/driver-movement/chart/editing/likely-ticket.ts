import type { TimeRange } from '@features/driver-movement/tracks/track';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

/** More than one loaded drive, so that a ticket which the driver wrote only at the job still belongs to its visit. */
const MOST_DRIVES_AWAY = 1.7;

interface Timed {
  transactionAt: Maybe<Date>;
}

/** Returns the ticket that was made during a visit to a plant. */
export function matchingTicket<Ticket extends Timed>(visit: TimeRange, tickets: readonly Ticket[]) {
  return tickets.find(({ transactionAt: at }) => at && visit.startAt < at && at < visit.endAt);
}

/** Returns the ticket that is nearest to a visit, if it is close enough. `halfCycleTime` is the loaded drive in minutes. */
export function nearestTicket<Ticket extends Timed>(
  visit: TimeRange,
  tickets: readonly Ticket[],
  halfCycleTime: Maybe<number>,
): Ticket | undefined {
  const minutesAway = ({ transactionAt: at }: Ticket) =>
    at
      ? Math.min(...[visit.startAt, visit.endAt].map((end) => Math.abs(wholeMinutesBetween(end, at))))
      : Infinity;

  return sortBy(tickets, minutesAway).find(
    (ticket) => minutesAway(ticket) < MOST_DRIVES_AWAY * (halfCycleTime ?? 0),
  );
}
