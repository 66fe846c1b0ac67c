import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { countOf } from '@lib/text/pluralize';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Icon } from '@ui/icons/icon';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

interface Props {
  item: RecordOf<'action-item'>;
}

/** Shows when the item is due, or when it was done. An overdue day is red. */
export const DueDay = observer(function DueDay({ item, prefix = 'Due ' }: Props & { prefix?: string }) {
  const formatter = useService(DateTimeFormatter);

  if (item.completedOn)
    return <span className="text-ink-muted">Done {formatter.formatWhen(item.completedOn)}</span>;
  if (!item.dueOn) return null;

  return (
    <span
      className={
        item.dueOn < formatter.readersToday() && !item.isCompleted ? 'font-medium text-danger-ink' : undefined
      }
    >
      {prefix}
      {formatter.formatWhen(item.dueOn)}
    </span>
  );
});

export const ActionItemStatus = observer(function ActionItemStatus({ item }: Props) {
  return <StatusBadge status={item.isActionItemDeleted ? 'deleted' : item.computedStatus} />;
});

/** Shows how many steps are done, and how many comments there are. Load the item with its line items and comments. */
export const ActionItemProgress = observer(function ActionItemProgress({ item }: Props) {
  const lines = item.actionItemLineItems;
  const comments = item.comments.filter((comment) => comment.isVisible).length;

  return (
    <span className="inline-flex gap-3 text-xs font-normal whitespace-nowrap text-ink-muted tabular-nums empty:hidden">
      {lines.length > 0 && (
        <span className="inline-flex items-center gap-1" title="Line items done">
          <Icon name="list-check" size="sm" />
          {lines.filter((line) => line.isCompleted).length}/{lines.length}
        </span>
      )}
      {comments > 0 && (
        <span className="inline-flex items-center gap-1" title={countOf(comments, 'comment')}>
          <Icon name="comment" size="sm" />
          {comments}
        </span>
      )}
    </span>
  );
});
