import { belongsTo, day, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { computeStartAt } from '../plan-start';

export class JobProductionPlanForCalendar extends record(
  'job-production-plan-for-calendar',
  {
    jobName: string,
    jobNumber: string,
    startOn: day,
    startTime: string,
    timeZoneId: string,
    broker: belongsTo('broker'),
    customer: belongsTo('customer'),
  },
  { resource: 'job-production-plan' },
) {
  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }
}
