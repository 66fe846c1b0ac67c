import { addMinutes } from '@lib/dates/instant';
import { STALE_AFTER_MINUTES } from '@records/tickets/material-transaction';
import type { Ticket } from './ticket-status';

/** A draft can be rejected only if nobody has changed it for half an hour. */
export function canUserRejectMaterialTransaction(
  { status, updatedAt, timeZoneId }: Pick<Ticket, 'status' | 'updatedAt' | 'timeZoneId'>,
  now: Date,
): boolean {
  if (status === 'editing')
    return !!updatedAt && !!timeZoneId && now > addMinutes(updatedAt, STALE_AFTER_MINUTES);

  return status === 'submitted' || status === 'accepted';
}
