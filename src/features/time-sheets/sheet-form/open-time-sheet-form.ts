import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { storedLineItems } from './save-line-items';
import { findStartedSheet, subjectOf } from './started-sheet';
import { TimeSheetForm, type TimeSheetOptions } from './time-sheet-form';

/** Makes the form of a sheet, after loading its line items if the store has none. */
export function* openTimeSheetForm(app: App, options: TimeSheetOptions): Flow<TimeSheetForm> {
  const isStarted = subjectOf(app, options)?.timeSheet?.isNew === false;
  const timeSheet = options.timeSheet ?? (isStarted ? yield* findStartedSheet(app, options) : undefined);

  if (timeSheet && storedLineItems(timeSheet).length === 0) {
    yield* app
      .use(QueryAll)
      .perform('time-sheet-line-item', { filter: { 'time-sheet': timeSheet.id }, include: 'cost-code' });
    yield* orIfFailed(timeSheet.load('timeSheetNoShows', { include: 'changed-by' }), undefined);
  }

  return new TimeSheetForm(app, { ...options, timeSheet });
}
