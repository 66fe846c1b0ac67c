import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

const DASHBOARD = 'trucker-dashboard';

/** The light copy that the dashboard counts by the status of its time card. */
export class DashboardShift extends lightCopy(
  DASHBOARD,
  'job-schedule-shift',
  ['startAt', 'isManaged', 'meta'],
  { acceptedBrokerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }) },
) {
  get timeCardStatus(): string | null {
    return this.meta.time_card_status?.status ?? null;
  }

  get needsTimeCard(): boolean {
    return (
      this.isManaged !== false && this.acceptedBrokerTenderJobScheduleShift?.isExpectingTimeCard !== false
    );
  }
}

export const PlainCopies = lightCopies(DASHBOARD, {
  'tender-job-schedule-shift': ['isExpectingTimeCard'],
});
