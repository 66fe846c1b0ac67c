import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** A record that can have a time sheet: a driver day, a crew requirement or a plan. */
export class TimeSheetAble extends record(
  'time-sheet-able',
  {
    timeSheet: belongsTo('time-sheet', { inverse: 'subject', readOnly: true }),
  },
  { abstract: true },
) {}
