import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** A unit in which a plan's quantities are shown; the smallest importance comes first. */
export class JobProductionPlanDisplayUnitOfMeasure extends record(
  'job-production-plan-display-unit-of-measure',
  {
    importance: number({ readOnly: true }),
    /** Written to move it. */
    importancePosition: number({ sent: 'whenSet' }),
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanDisplayUnitOfMeasures',
    }),
    unitOfMeasure: belongsTo('unit-of-measure'),
  },
) {}
