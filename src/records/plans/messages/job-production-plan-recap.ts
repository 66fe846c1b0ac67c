import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanRecap extends record('job-production-plan-recap', {
  markdown: string,
  plan: belongsTo('job-production-plan'),
}) {}
