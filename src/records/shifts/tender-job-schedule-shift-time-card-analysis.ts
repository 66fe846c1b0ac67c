import { belongsTo, boolean, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving it asks where the shift's time card starts and ends, and how sure the server is of each. */
export class TenderJobScheduleShiftTimeCardAnalysis extends record(
  'tender-job-schedule-shift-time-card-analysis',
  {
    analysis: string,
    timeCardStartAt: dateTime,
    timeCardEndAt: dateTime,
    timeCardStartAtConfidence: boolean,
    timeCardEndAtConfidence: boolean,
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
  },
  { isInquiry: true },
) {}
