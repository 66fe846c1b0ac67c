import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { observer } from 'mobx-react-lite';
import { StatusBadge } from './status-badge';

interface StatusChangeDisplayProps {
  statusChange: {
    status?: string | null;
    changedAt?: Date | null;
    changedBy?: { name?: string | null } | null;
    comment?: string | null;
  };
  /** What changed, where a history mixes several things: "Time card". */
  prefix?: string;
  timeZoneId?: string;
}

/** One entry of a record's history: to what, by whom, when and why. */
export const StatusChangeDisplay = observer(function StatusChangeDisplay({
  statusChange,
  prefix,
  timeZoneId,
}: StatusChangeDisplayProps) {
  const formatDateTime = useFormatDateTime();
  const { status, changedAt, changedBy, comment } = statusChange;

  return (
    <div className="grid grid-cols-1 gap-1.5 wrap-anywhere">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        {prefix && <span className="font-medium">{prefix}</span>}
        <StatusBadge status={status} />
        {changedBy?.name && <span className="text-ink-muted">by {changedBy.name}</span>}
        {changedAt && (
          <time dateTime={changedAt.toISOString()} className="text-xs text-ink-subtle sm:ml-auto">
            {formatDateTime(changedAt, 'MMM D, YYYY h:mm A', { timeZone: timeZoneId })}
          </time>
        )}
      </div>
      {comment && <p className="whitespace-pre-line text-ink-muted">{comment}</p>}
    </div>
  );
});
