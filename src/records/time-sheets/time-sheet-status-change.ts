import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class TimeSheetStatusChange extends record(
  'time-sheet-status-change',
  { timeSheet: belongsTo('time-sheet') },
  { extends: StatusChange },
) {}
