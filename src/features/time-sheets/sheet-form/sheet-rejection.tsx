import { useComputedTask } from '@core/views/use-computed-task';
import { RejectionNote } from '@features/record-controls/status-changes/rejection-note';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { observer } from 'mobx-react-lite';

/** Shows who rejected a time sheet, and why. Only a rejected sheet costs a request. */
export const SheetRejection = observer(function SheetRejection({ timeSheet }: { timeSheet: TimeSheet }) {
  useComputedTask([timeSheet.id, timeSheet.status], function* ([, status]) {
    if (status === 'rejected')
      yield* timeSheet.reloadRelationship('timeSheetStatusChanges', { include: 'changed-by' });
  });

  return <RejectionNote of={timeSheet} />;
});
