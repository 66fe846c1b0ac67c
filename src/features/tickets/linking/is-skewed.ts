import { hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS } from '@records/tickets/material-transaction';

/**
 * Whether a ticket's time is so far from the start of a shift that the server refuses to link them, unless the user skips this
 * check.
 */
export function isSkewed(transactionAt: Maybe<Date>, shiftStartAt: Maybe<Date>): boolean {
  if (!transactionAt || !shiftStartAt) return false;

  return (
    Math.trunc(Math.abs(hoursBetween(shiftStartAt, transactionAt))) >
    MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS
  );
}
