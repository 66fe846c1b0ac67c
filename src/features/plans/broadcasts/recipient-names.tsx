import { countOf } from '@lib/text/pluralize';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
import { nameOf, recipientsAmong } from './recipients';

interface RecipientNamesProps {
  userIds: readonly string[];
  recipients: readonly BroadcastRecipient[];
}

/** Names the recipients of a message. Recipients who have left the plan since are only counted. */
export function RecipientNames({ userIds, recipients }: RecipientNamesProps) {
  if (userIds.length === 0) return <p className="text-xs text-ink-muted">Sent to every driver of the plan</p>;

  const names = recipientsAmong(recipients, userIds).map(nameOf);
  const others = userIds.length - names.length;

  return (
    <details className="relative text-xs text-ink-muted">
      <summary className="w-fit cursor-pointer">Sent to {countOf(userIds.length, 'recipient')}</summary>
      <p className="mt-1">
        {[...names, ...(others > 0 ? [`${others} no longer on the plan`] : [])].join(', ')}
      </p>
    </details>
  );
}
