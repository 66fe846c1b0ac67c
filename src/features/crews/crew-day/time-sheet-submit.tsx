import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { Fetch } from '@data/persistence/fetch';
import {
  changeTimeSheetStatus,
  describeHours,
} from '@features/time-sheets/sheet-form/change-time-sheet-status';
import { SheetRejection } from '@features/time-sheets/sheet-form/sheet-rejection';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

interface Props {
  timeSheet: TimeSheet;
  afterSubmit?: () => void;
}

/** Shows the hours to submit, often entered by the foreman, while the sheet is open and the server lets this user submit it. */
export const TimeSheetSubmit = observer(function TimeSheetSubmit({ timeSheet, afterSubmit }: Props) {
  const fetch = useService(Fetch);

  const canSubmit = useComputedTask(
    { id: timeSheet.id, isEditable: timeSheet.isEditable },
    function* ({ id, isEditable }) {
      return !!id && isEditable && (yield* fetch.isGranted('time-sheet', id, 'current_user_can_submit'));
    },
  );

  const submitTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    yield* changeTimeSheetStatus(timeSheet, 'submit');
    afterSubmit?.();
  });

  if (!timeSheet.isEditable || !canSubmit.value) return null;

  return (
    <div className="grid grid-cols-1 gap-3">
      <SheetRejection timeSheet={timeSheet} />
      <TextLink to="browse.time-sheets.show" params={{ time_sheet_id: timeSheet.id }}>
        {describeHours(timeSheet)}
      </TextLink>
      <ServerErrors errors={submitTask.serverErrors} />
      <Btn variant="primary" size="lg" isPending={submitTask.isRunning} onClick={() => submitTask.start()}>
        Submit Time Sheet
      </Btn>
    </div>
  );
});
