import { belongsTo, boolean, hasMany, number } from '@core/store/fields';
import { record } from '@data/records/record';
import { sumBy } from '@lib/numbers/statistics';

const ACTUALS = { inverse: 'jobProductionPlanProjectPhaseRevenueItem' };

/** The part of a project phase's revenue item that is done by one plan. */
export class JobProductionPlanProjectPhaseRevenueItem extends record(
  'job-production-plan-project-phase-revenue-item',
  {
    quantity: number,
    /** Save this as true to have the server calculate the actuals again. */
    shouldUpdate: boolean({ sent: 'whenSet' }),
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanProjectPhaseRevenueItems',
    }),
    projectPhaseRevenueItem: belongsTo('project-phase-revenue-item', {
      inverse: 'jobProductionPlanProjectPhaseRevenueItems',
    }),
    projectPhaseRevenueItemActuals: hasMany('project-phase-revenue-item-actual', ACTUALS),
    projectPhaseCostItemActuals: hasMany('project-phase-cost-item-actual', ACTUALS),
  },
) {
  get actualQuantity(): number {
    return sumBy(this.projectPhaseRevenueItemActuals, (actual) => actual.quantity);
  }
}
