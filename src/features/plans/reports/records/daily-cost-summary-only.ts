import { view } from '@data/records/record';

export class DailyCostPlan extends view('daily-cost-summary-only', 'job-production-plan', [
  'jobName',
  'jobNumber',
  'startOn',
  'startTime',
  'timeZoneId',
  'isPrevailingWage',
  'customer',
  'planner',
]) {}
