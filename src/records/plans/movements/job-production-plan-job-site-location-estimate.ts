import { belongsTo, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

/** Where a moving job site was at which time. For example, a paver moves along a road. */
export class JobProductionPlanJobSiteLocationEstimate extends record(
  'job-production-plan-job-site-location-estimate',
  {
    estimates: list<readonly [at: string, position: readonly [latitude: Numeric, longitude: Numeric]]>(),
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanJobSiteLocationEstimate',
    }),
  },
) {}
