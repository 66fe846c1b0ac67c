import { belongsTo, day, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { computeStartAt } from '../plan-start';

export class JobProductionPlanForCalendar extends record(
  'job-production-plan-for-calendar',
  {
    jobName: string,
    jobNumber: string,
    startOn: day,
    startTime: string,
    timeZoneId: string<Zone>(),
    broker: belongsTo('broker'),
    customer: belongsTo('customer'),
  },
  { resource: 'job-production-plan' },
) {
  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }
}
