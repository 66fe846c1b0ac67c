import { belongsTo, dateTime, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one divides a planned shift. The new shift gets the given loads and tons. */
export class JobScheduleShiftSplit extends record('job-schedule-shift-split', {
  newStartAt: dateTime,
  expectedMaterialTransactionCount: number,
  expectedMaterialTransactionTons: number,
  jobScheduleShift: belongsTo('job-schedule-shift'),
  newJobScheduleShift: belongsTo('job-schedule-shift', { readOnly: true }),
}) {}
