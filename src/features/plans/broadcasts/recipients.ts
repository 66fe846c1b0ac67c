import { type Numeric, parseNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';

/** Returns the recipients who have one of these user or driver ids. An id may be a text or a number. */
export function recipientsAmong(
  recipients: readonly BroadcastRecipient[],
  ids: readonly Maybe<Numeric>[],
): BroadcastRecipient[] {
  const wanted = new Set(ids.map(parseNumber));
  wanted.delete(null);

  return recipients.filter(
    ({ user_id, driverId }) => wanted.has(parseNumber(user_id)) || wanted.has(parseNumber(driverId)),
  );
}

export function userIdOf(recipient: BroadcastRecipient): string {
  return String(recipient.user_id);
}

export function nameOf(recipient: BroadcastRecipient): string {
  return recipient.user_name || `User #${recipient.user_id}`;
}
