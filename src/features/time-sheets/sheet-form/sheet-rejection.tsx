import { useComputedTask } from '@core/views/use-computed-task';
import { RejectionNote } from '@features/record-controls/status-changes/rejection-note';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { observer } from 'mobx-react-lite';

/** Shows who sent a time sheet back, and why. A sheet that is handed in costs no request. */
export const SheetRejection = observer(function SheetRejection({ timeSheet }: { timeSheet: TimeSheet }) {
  const isLoaded = useComputedTask([timeSheet.id, timeSheet.status], function* () {
    if (!timeSheet.isEditable) return false;

    yield* timeSheet.reloadRelationship('timeSheetStatusChanges', { include: 'changed-by' });
    return true;
  }).value;

  return isLoaded ? <RejectionNote of={timeSheet} /> : null;
});
