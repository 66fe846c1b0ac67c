import { joinPresent } from '@lib/text/join';
import type { TimeCard } from '@records/time-cards/time-card';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

/** By whom and why a card was sent back, if it was. Its host has loaded the card's status changes. */
export const RejectionNote = observer(function RejectionNote({ timeCard }: { timeCard: TimeCard }) {
  const change = timeCard.latestStatusChange;
  if (timeCard.status !== 'rejected' || !change?.comment) return null;

  return (
    <AlertBox title={joinPresent(['Rejected', change.changedBy?.name], ' by ')}>
      <p className="whitespace-pre-line wrap-anywhere">{change.comment}</p>
    </AlertBox>
  );
});
