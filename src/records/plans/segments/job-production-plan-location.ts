import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A place with a name, where the trucks of a segment can start. */
export class JobProductionPlanLocation extends record(
  'job-production-plan-location',
  {
    name: string,
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanLocations' }),
    segment: belongsTo('job-production-plan-segment', { inverse: 'jobProductionPlanLocation' }),
  },
  { is: ['has-address'] },
) {
  get hasSegment(): boolean {
    return !!this.segmentId;
  }
}
