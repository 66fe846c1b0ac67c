import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

const ACTUALS = { inverse: 'projectPhaseCostItemActuals' };

/** What a plan has spent on a cost item. */
export class ProjectPhaseCostItemActual extends record('project-phase-cost-item-actual', {
  quantity: number,
  pricePerUnitExplicit: number,
  pricePerUnit: number({ readOnly: true }),
  costAmount: number({ readOnly: true }),

  projectPhaseCostItem: belongsTo('project-phase-cost-item', ACTUALS),
  projectPhaseRevenueItemActual: belongsTo('project-phase-revenue-item-actual', ACTUALS),
  jobProductionPlanProjectPhaseRevenueItem: belongsTo(
    'job-production-plan-project-phase-revenue-item',
    ACTUALS,
  ),
  jobProductionPlan: belongsTo('job-production-plan'),
  /** The cost code allocation of the time card, time sheet or ticket from which the server has made this. */
  costCodeAllocation: belongsTo('cost-code-allocation', { polymorphic: true, readOnly: true }),
}) {}
