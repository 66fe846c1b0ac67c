import { belongsTo, boolean, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server when a shift's time card should start and end, and how sure this is. */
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
