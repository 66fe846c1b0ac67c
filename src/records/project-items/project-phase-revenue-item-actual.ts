import { belongsTo, day, hasMany, meta, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import type { QuantityStrategy } from './quantity-strategies';

const ACTUALS = { inverse: 'projectPhaseRevenueItemActuals' };

/** How much of a phase's revenue item a plan has produced. */
export class ProjectPhaseRevenueItemActual extends record('project-phase-revenue-item-actual', {
  quantity: number,
  quantityStrategyExplicit: string<QuantityStrategy>(),
  revenueDate: day,
  revenueAmount: number({ readOnly: true }),
  costAmount: number({ readOnly: true }),
  meta: meta<{ quantity_indirect: Numeric | null }>(),

  projectPhaseRevenueItem: belongsTo('project-phase-revenue-item', ACTUALS),
  jobProductionPlanProjectPhaseRevenueItem: belongsTo(
    'job-production-plan-project-phase-revenue-item',
    ACTUALS,
  ),
  jobProductionPlan: belongsTo('job-production-plan'),
  projectPhaseCostItemActuals: hasMany('project-phase-cost-item-actual', {
    inverse: 'projectPhaseRevenueItemActual',
  }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  get quantityStrategy(): Maybe<QuantityStrategy> {
    return this.quantityStrategyExplicit || this.projectPhaseRevenueItem?.quantityStrategy;
  }
}
