import { splitCommaList } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';

/**
 * Names the job numbers on a plan's tickets, unless the plan's own is among them. A copied plan keeps them when it gets another job
 * number. Then only tickets with the former ones would match.
 */
export function ticketNumbersHint(rawJobNumber: Maybe<string>, jobNumber: Maybe<string>): string | undefined {
  const onTickets = splitCommaList(rawJobNumber);

  return onTickets.length > 0 && !onTickets.includes(jobNumber ?? '')
    ? `On its tickets: ${onTickets.join(', ')}`
    : undefined;
}
