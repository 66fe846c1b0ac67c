import { belongsTo, day, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanLite extends record(
  'job-production-plan-lite',
  {
    jobName: string,
    jobNumber: string,
    startOn: day,
    startTime: string,
    status: string,
    planner: belongsTo('user'),
    incidents: hasMany('incident'),
  },
  { resource: 'job-production-plan' },
) {}
