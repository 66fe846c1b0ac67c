import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { SessionUser } from '@session/user/session-user';
import type { TimeSheetForm } from './time-sheet-form';

export function noShowsOf({ timeSheet }: TimeSheetForm): RecordOf<'time-sheet-no-show'>[] {
  return (timeSheet?.timeSheetNoShows ?? []).filter(({ isNew }) => !isNew);
}

/** Whether the user can say that the person or machine did not come, or take that back. Nobody does so for themselves. */
export function canChangeNoShow({ app, subject, isEditable }: TimeSheetForm): boolean {
  if (!subject || !isEditable) return false;

  const { userId } = app.use(SessionUser);
  if (subject.isA('trucker-shift-set')) return subject.driverId !== userId;
  if (subject.isA('labor-requirement')) return subject.userId !== userId;

  return subject.isA('equipment-requirement');
}

export function canBeNoShow(sheet: TimeSheetForm): boolean {
  return canChangeNoShow(sheet) && noShowsOf(sheet).length === 0;
}

/** Says that nobody came, and then removes the hours. If the server refuses the no-show, the saved hours stay. */
export function* markAsNoShow(sheet: TimeSheetForm, noShowReason: string | null): Flow<TimeSheet> {
  const { app } = sheet;
  yield* sheet.expectEditable();
  if (sheet.isNew) sheet.replaceLineItems([]);
  const timeSheet = sheet.timeSheet ?? (yield* sheet.save());

  // After a refused deletion of the hours, the next try finds the no-show.
  if (timeSheet.peek('timeSheetNoShows').length === 0)
    yield* saveValues(app.use(Store).create('time-sheet-no-show'), {
      timeSheet,
      noShowReason,
      changedById: app.use(SessionUser).userId,
    });

  sheet.replaceLineItems([]);
  return yield* sheet.save();
}
