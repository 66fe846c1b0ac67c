import type { TimeCard } from '@records/time-cards/time-card';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

const TITLES: Record<string, string> = { rejected: 'Rejected', editing: 'Unsubmitted' };

/** Shows who sent a card back, and why. Load the card's status changes first. */
export const RejectionNote = observer(function RejectionNote({ timeCard }: { timeCard: TimeCard }) {
  const change = timeCard.latestStatusChange;
  const title = TITLES[timeCard.status ?? ''];
  if (!title || !change?.isNotable) return null;

  return (
    <AlertBox
      title={
        change.changedBy?.name ? (
          <>
            {title} by {change.changedBy.name}
          </>
        ) : (
          title
        )
      }
    >
      <p className="whitespace-pre-line wrap-anywhere">{change.comment}</p>
    </AlertBox>
  );
});
