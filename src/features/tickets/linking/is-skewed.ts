import { hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS } from '@records/tickets/material-transaction';

/** Whether a ticket's time is so far from a shift's start that the server will doubt the link. */
export function isSkewed(transactionAt: Maybe<Date>, shiftStartAt: Maybe<Date>): boolean {
  if (!transactionAt || !shiftStartAt) return false;

  return (
    Math.trunc(Math.abs(hoursBetween(shiftStartAt, transactionAt))) >
    MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS
  );
}
