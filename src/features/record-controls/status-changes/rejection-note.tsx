import type { Maybe } from '@lib/values/presence';
import type { StatusChange } from '@records/status-changes/status-change';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

const TITLES: Record<string, string> = { rejected: 'Rejected', editing: 'Unsubmitted' };

interface Props {
  /** A time card or a time sheet. Load its status changes first. */
  of: {
    readonly status: Maybe<string>;
    readonly latestStatusChange: Pick<StatusChange, 'changedBy' | 'comment' | 'isNotable'> | undefined;
  };
}

/** Shows who sent a person's hours back, and why. */
export const RejectionNote = observer(function RejectionNote({
  of: { status, latestStatusChange: change },
}: Props) {
  const title = TITLES[status ?? ''];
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
