import { type Numeric, parseNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';

/** The recipients whose user or driver is among the ids, which may be texts or numbers. */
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
