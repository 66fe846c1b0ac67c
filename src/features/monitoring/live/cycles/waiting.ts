import { addMinutes } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

export interface WaitingSegment {
  start_at: string;
  end_at: string;
}

/**
 * Estimates a truck's wait if none was recorded. It has the average length, and its middle is `offset` minutes after the ticket.
 */
export function waitingAround(
  ticketAt: Maybe<Date>,
  offset: number,
  meanMinutes: Maybe<number>,
): WaitingSegment[] {
  if (!ticketAt || !meanMinutes) return [];

  const at = (minutes: number) => addMinutes(ticketAt, offset + minutes).toISOString();
  return [{ start_at: at(-meanMinutes / 2), end_at: at(meanMinutes / 2) }];
}
