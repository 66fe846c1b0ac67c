import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterExportFields } from '../ticket-exports/formatter-export-fields';

/** Time sheets put through a formatter. */
export class TimeSheetsExport extends record('time-sheets-export', {
  timeSheets: hasMany('time-sheet'),
  ...formatterExportFields,
}) {}
