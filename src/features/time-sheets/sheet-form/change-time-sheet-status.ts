import type { Flow } from '@core/tasks/run';
import { saveAction } from '@data/persistence/save-action';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { TIME_SHEET_ACTION_TYPES, type TimeSheetActionName } from '@records/time-sheets/time-sheet-action';
import { followUp } from '@ui/forms/follow-up';

/** What a status change leaves out of date. */
const STATUS_QUERY = {
  include: 'time-sheet-status-changes,time-sheet-status-changes.changed-by',
  meta: {
    time_sheet:
      'current_user_can_submit,current_user_can_approve,current_user_can_reject,current_user_can_unapprove',
  },
};

/** Fails when the server refuses; otherwise the sheet then has its new status, history and permissions. */
export function* changeTimeSheetStatus(
  timeSheet: TimeSheet,
  name: TimeSheetActionName,
  comment?: Maybe<string>,
): Flow {
  const action = timeSheet.use(Store).create(TIME_SHEET_ACTION_TYPES[name], { timeSheetId: timeSheet.id });

  const reload = () => timeSheet.reload(STATUS_QUERY);

  yield* saveAction(action, reload, { comment });
  yield* followUp(timeSheet, reload);
}
