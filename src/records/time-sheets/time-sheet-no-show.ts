import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** The subject of a time sheet did not turn up. */
export class TimeSheetNoShow extends record('time-sheet-no-show', {
  noShowReason: string,
  timeSheet: belongsTo('time-sheet'),
  changedBy: belongsTo('user'),
}) {}
