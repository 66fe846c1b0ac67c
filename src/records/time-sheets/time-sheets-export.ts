import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterExportFields } from '../ticket-exports/formatter-export-fields';

/** The file that a formatter has made from time sheets. */
export class TimeSheetsExport extends record('time-sheets-export', {
  timeSheets: hasMany('time-sheet'),
  ...formatterExportFields,
}) {}
