import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that the person or machine of a time sheet did not come. */
export class TimeSheetNoShow extends record('time-sheet-no-show', {
  noShowReason: string,
  timeSheet: belongsTo('time-sheet'),
  changedBy: belongsTo('user'),
}) {}
