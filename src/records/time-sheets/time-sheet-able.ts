import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** A record whose hours a time sheet can hold: a driver day, a crew requirement or a whole plan. */
export class TimeSheetAble extends record(
  'time-sheet-able',
  {
    timeSheet: belongsTo('time-sheet', { inverse: 'subject', readOnly: true }),
  },
  { abstract: true },
) {}
