import { belongsTo, dateTime, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving it makes a second planned shift, which takes over the given loads and tons. */
export class JobScheduleShiftSplit extends record('job-schedule-shift-split', {
  newStartAt: dateTime,
  expectedMaterialTransactionCount: number,
  expectedMaterialTransactionTons: number,
  jobScheduleShift: belongsTo('job-schedule-shift'),
  newJobScheduleShift: belongsTo('job-schedule-shift', { readOnly: true }),
}) {}
