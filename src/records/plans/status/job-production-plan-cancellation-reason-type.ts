import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanCancellationReasonType extends record(
  'job-production-plan-cancellation-reason-type',
  {
    slug: string,
    name: string,
    description: string,
  },
) {}
