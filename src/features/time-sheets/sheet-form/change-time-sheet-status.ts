import { refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { saveAction } from '@data/persistence/save-action';
import { Store } from '@data/store/store';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { TIME_SHEET_ACTION_TYPES, type TimeSheetActionName } from '@records/time-sheets/time-sheet-action';
import { hasEnded } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';
import { followUp } from '@ui/forms/follow-up';

/** The parts of a sheet that change with its status. */
const STATUS_QUERY = {
  include: 'time-sheet-status-changes,time-sheet-status-changes.changed-by',
  meta: {
    time_sheet:
      'current_user_can_submit,current_user_can_approve,current_user_can_reject,current_user_can_unapprove',
  },
};

/** Fails if some hours are still to come, because nobody is paid in advance. */
function* expectWorked(timeSheet: TimeSheet): Flow {
  const isAhead = () => !hasEnded(timeSheet.endAt, timeSheet.use(Clock).now());

  // A colleague may have shortened the last hours, so this reads the sheet again.
  if (isAhead()) yield* timeSheet.reload();
  if (!isAhead()) return;

  const { formatInPlace } = timeSheet.use(DateTimeFormatter);
  const endAt = formatInPlace(timeSheet.endAt, 'dddd, MMMM D, h:mm A', zoneOf(timeSheet));
  throw refusal(`These hours last until ${endAt}, which is still to come. Correct them, or wait until then.`);
}

/** Fails if the sheet has no hours, and no note that nobody came. The connection may have failed before its hours were saved. */
function* expectHours(timeSheet: TimeSheet): Flow {
  if (timeSheet.durationMinutes > 0) return;

  yield* timeSheet.reload({ include: 'time-sheet-line-items,time-sheet-no-shows' });
  if (timeSheet.timeSheetLineItems.length + timeSheet.timeSheetNoShows.length > 0) return;

  throw refusal(
    'This time sheet has no hours yet. Open it, and enter them. If nobody came, the office can mark it as a no-show.',
  );
}

/**
 * Returns "7:00 AM to 3:30 PM CDT · 8h, 0min". This is in the time zone of the work, because people compare it with their assigned
 * hours.
 */
export function describeHours(timeSheet: TimeSheet): string {
  const { formatRange } = timeSheet.use(DateTimeFormatter);
  const range = formatRange(timeSheet.startAt, timeSheet.endAt, {
    timeZone: zoneOf(timeSheet),
    asEntered: true,
  });

  return joinPresent([range, formatHoursMinutes(timeSheet.durationMinutes)], ' · ');
}

/**
 * Gives a sheet another status, then reloads it with its history and permissions. If a colleague had changed the hours meanwhile, the
 * user reads the new ones. Fails if a sheet without hours is submitted, if hours are approved that are still to come, or if the server
 * refuses.
 */
export function* changeTimeSheetStatus(
  timeSheet: TimeSheet,
  name: TimeSheetActionName,
  comment?: Maybe<string>,
): Flow {
  const shown = describeHours(timeSheet);
  if (name === 'submit') yield* expectHours(timeSheet);
  if (name === 'approve') yield* expectWorked(timeSheet);

  const action = timeSheet.use(Store).create(TIME_SHEET_ACTION_TYPES[name], { timeSheetId: timeSheet.id });

  const reload = () => timeSheet.reload(STATUS_QUERY);

  yield* saveAction(action, reload, { comment });
  yield* followUp(timeSheet, reload);

  const hours = describeHours(timeSheet);
  if (hours !== shown)
    timeSheet
      .use(FlashMessages)
      .warning(`Somebody had changed these hours meanwhile: ${hours}`, { sticky: true });
}
