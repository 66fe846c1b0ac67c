import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class DailyCostPlan extends lightCopy(
  'daily-cost-summary-only',
  'job-production-plan',
  [
    'status',
    'jobName',
    'jobNumber',
    'startOn',
    'startTime',
    'timeZoneId',
    'isPrevailingWage',
    'customer',
    'planner',
    'costCodes',
    'timeCards',
  ],
  { unitOfMeasure: belongsTo('unit-of-measure') },
) {
  /** The time cards whose amounts are final. */
  get acceptedTimeCards() {
    return this.timeCards.filter(({ status }) => status === 'approved');
  }
}
