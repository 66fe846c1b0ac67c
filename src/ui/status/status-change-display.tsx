import type { Zone } from '@lib/dates/zone';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { observer } from 'mobx-react-lite';
import { cn } from '../theme/cn';
import { StatusBadge } from './status-badge';

interface Remark {
  comment?: string | null;
  /** True if a person has written a comment. The server also writes comments about its own steps. */
  isNotable?: boolean;
}

interface StatusChangeDisplayProps {
  statusChange: Remark & {
    status?: string | null;
    changedAt?: Date | null;
    changedBy?: { name?: string | null } | null;
  };
  /** Says what has changed, if a history mixes several things, such as "Time card". */
  prefix?: string;
  timeZoneId?: Zone;
}

/**
 * Shows one entry of a record's history: the new status, who set it, when and why. Its badge is quiet, because past statuses
 * need no attention.
 */
export const StatusChangeDisplay = observer(function StatusChangeDisplay({
  statusChange,
  prefix,
  timeZoneId,
}: StatusChangeDisplayProps) {
  const formatWhen = useFormatWhen();
  const { status, changedAt, changedBy } = statusChange;

  return (
    <div className="grid grid-cols-1 gap-1.5 wrap-anywhere">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        {prefix && <span className="font-medium">{prefix}</span>}
        <StatusBadge status={status} variant="quiet" />
        {changedBy?.name && <span className="text-ink-muted">by {changedBy.name}</span>}
        {changedAt && (
          <time dateTime={changedAt.toISOString()} className="text-xs text-ink-subtle sm:ml-auto">
            {formatWhen(changedAt, { timeZone: timeZoneId })}
          </time>
        )}
      </div>
      <StatusRemark of={statusChange} />
    </div>
  );
});

/** Shows the comment of a status change. A person's words stand out from those that the server writes. */
export const StatusRemark = observer(function StatusRemark({ of: { comment, isNotable } }: { of: Remark }) {
  if (!comment) return null;

  return (
    <p
      className={cn(
        'whitespace-pre-line',
        isNotable ? 'border-l-2 border-accent pl-2.5 text-ink' : 'text-ink-muted',
      )}
    >
      {comment}
    </p>
  );
});
