import type { RecordOf } from '@core/store/record-types';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

interface Props {
  assignment: RecordOf<'material-transaction-shift-assignment'>;
  showsBranch?: boolean;
  afterDelete?: () => void;
}

/** Shows an earlier link of tickets to a shift, or a request for one. */
export const AssignmentItem = observer(function AssignmentItem({
  assignment,
  showsBranch,
  afterDelete,
}: Props) {
  const formatWhen = useFormatWhen();
  const { materialTransactionIds, tenderJobScheduleShift: shift, isProcessed, comment } = assignment;
  const startAt = shift && formatWhen(shift.startAt, { timeZone: zoneOf(shift) });

  return (
    <ListItem
      title={
        <span className="flex flex-wrap items-center gap-x-2">
          {countOf(materialTransactionIds.length, 'ticket')} to the shift of {startAt}
          <Badge tone={isProcessed ? 'green' : 'yellow'}>{isProcessed ? 'Processed' : 'Unprocessed'}</Badge>
        </span>
      }
      subtitle={joinPresent(
        [
          showsBranch ? assignment.broker?.companyName : null,
          assignment.jobProductionPlan?.jobName,
          assignment.trucker?.companyName,
        ],
        ' · ',
      )}
      actions={assignment.canDelete && <DeleteBtn model={assignment} afterDestroy={afterDelete} />}
    >
      {comment && <p className="whitespace-pre-line text-ink-muted">{comment}</p>}
      <p className="text-xs text-ink-subtle">
        {joinPresent([assignment.createdBy?.name, formatWhen(assignment.createdAt)], ' · ')}
      </p>
    </ListItem>
  );
});
