import type { TimeRange } from '@features/driver-movement/tracks/track';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

/**
 * A ticket may be this far from its visit, as a multiple of the loaded drive. So a ticket that the driver wrote only at the job
 * still belongs to it.
 */
const REACH = 1.7;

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

  return sortBy(tickets, minutesAway).find((ticket) => minutesAway(ticket) < REACH * (halfCycleTime ?? 0));
}
