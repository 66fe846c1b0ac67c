import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** A unit in which a plan's quantities are shown. The unit with the lowest `importance` comes first. */
export class JobProductionPlanDisplayUnitOfMeasure extends record(
  'job-production-plan-display-unit-of-measure',
  {
    importance: number({ readOnly: true }),
    /** Save this to move the unit to another place. */
    importancePosition: number({ sent: 'whenSet' }),
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanDisplayUnitOfMeasures',
    }),
    unitOfMeasure: belongsTo('unit-of-measure'),
  },
) {}
