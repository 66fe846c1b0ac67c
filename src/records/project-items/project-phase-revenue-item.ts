import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { QuantityStrategy } from './quantity-strategies';

const PART = { inverse: 'projectPhaseRevenueItem' };

/** The part of a revenue item that is produced in one phase. */
export class ProjectPhaseRevenueItem extends record(
  'project-phase-revenue-item',
  {
    quantityStrategy: string<QuantityStrategy>(),
    note: string,

    projectPhase: belongsTo('project-phase', { inverse: 'projectPhaseRevenueItems' }),
    projectRevenueItem: belongsTo('project-revenue-item', { inverse: 'projectPhaseRevenueItems' }),
    projectRevenueClassification: belongsTo('project-revenue-classification'),
    quantityEstimates: hasMany('project-phase-revenue-item-quantity-estimate', PART),
    projectPhaseCostItems: hasMany('project-phase-cost-item', PART),
    projectPhaseRevenueItemActuals: hasMany('project-phase-revenue-item-actual', PART),
    jobProductionPlanProjectPhaseRevenueItems: hasMany(
      'job-production-plan-project-phase-revenue-item',
      PART,
    ),
  },
  { is: ['has-actual-amounts'] },
) {
  /** The quantity in the bid for this phase. Load `quantityEstimates` and the project's light estimate sets first. */
  get bidQuantity(): number | null {
    return this.quantityEstimates.find((each) => each.liteProjectEstimateSet?.isBid)?.estimate?.mean ?? null;
  }
}
