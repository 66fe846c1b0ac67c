import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import type { TimeSheetActionName } from '@records/time-sheets/time-sheet-action';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { changeTimeSheetStatus } from './change-time-sheet-status';
import type { TimeSheetForm } from './time-sheet-form';

const PERMISSIONS =
  'current_user_can_submit,current_user_can_reject,current_user_can_approve,current_user_can_unapprove';

interface Props {
  timeSheet: TimeSheet;
  /** The form beside these buttons, if there is one. Only the hours that it shows are approved. */
  form?: TimeSheetForm;
  isDisabled?: boolean;
  /** Whether there is a blue button already, such as the form's "Save". */
  isBesidePrimary?: boolean;
  afterSave?: () => void;
}

const isForward = (name: TimeSheetActionName) => name === 'submit' || name === 'approve';

/** The status changes that the server allows this user. Each asks for a comment. */
export const TimeSheetStatusActions = observer(function TimeSheetStatusActions({
  timeSheet,
  form,
  isDisabled,
  isBesidePrimary,
  afterSave,
}: Props) {
  const fetch = useService(Fetch);
  const formatWhen = useFormatWhen();
  const [chosen, setChosen] = useState<TimeSheetActionName>();
  const permissions = useComputedTask([timeSheet.id, timeSheet.status], () =>
    fetch.severalMeta('time-sheet', timeSheet.id, PERMISSIONS),
  ).current;

  // The server sends no flag for "unsubmit". So the button shows, and the server decides when it is pressed.
  const offered = (['unsubmit', 'unapprove', 'reject', 'submit', 'approve'] as const).filter((name) =>
    name === 'unsubmit' ? timeSheet.status === 'submitted' : permissions.value?.[`current_user_can_${name}`],
  );

  return (
    <div className="flex flex-wrap justify-end gap-2">
      <FailedPart from={permissions} />
      {offered.map((name) => (
        <Btn
          key={name}
          size="sm"
          variant={isForward(name) && name === offered.at(-1) && !isBesidePrimary ? 'primary' : 'secondary'}
          isDisabled={isDisabled}
          onClick={() => setChosen(name)}
        >
          {capitalize(name)}
        </Btn>
      ))}
      {chosen && (
        <StatusChangeForm
          action={`${capitalize(chosen)} Time Sheet`}
          description={joinPresent(
            [
              timeSheet.subjectName,
              formatWhen(timeSheet.startAt, { timeZone: zoneOf(timeSheet), isDayOnly: true }),
            ],
            ', ',
          )}
          submit={function* ({ comment }): Flow {
            if (chosen === 'approve' && form) yield* form.expectAsShown();
            yield* changeTimeSheetStatus(timeSheet, chosen, comment);
            afterSave?.();
          }}
          onClose={() => setChosen(undefined)}
        />
      )}
    </div>
  );
});
