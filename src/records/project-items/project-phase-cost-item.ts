import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { lineageOf, rootOf } from './lineage';
import type { QuantityStrategy } from './quantity-strategies';

const PART = { inverse: 'projectPhaseCostItem' };

/** A cost that belongs to a phase's revenue item. */
export class ProjectPhaseCostItem extends record('project-phase-cost-item', {
  isRevenueQuantityDriver: boolean,
  quantityStrategy: string<QuantityStrategy>({ readOnly: true }),

  projectPhaseRevenueItem: belongsTo('project-phase-revenue-item', { inverse: 'projectPhaseCostItems' }),
  projectCostClassification: belongsTo('project-cost-classification'),
  projectResourceClassification: belongsTo('project-resource-classification'),
  unitOfMeasure: belongsTo('unit-of-measure'),
  costCode: belongsTo('cost-code'),
  priceEstimates: hasMany('project-phase-cost-item-price-estimate', PART),
  quantityEstimates: hasMany('project-phase-cost-item-quantity-estimate', PART),
  projectPhaseCostItemActuals: hasMany('project-phase-cost-item-actual', PART),
}) {
  get ultimateProjectCostClassification(): RecordOf<'project-cost-classification'> | undefined {
    return rootOf(this.projectCostClassification);
  }

  get ultimateResourceClassification(): RecordOf<'project-resource-classification'> | undefined {
    return rootOf(this.projectResourceClassification);
  }

  /** The ids of the item's resource classification and of those above it. */
  get resourceClassificationIds(): string[] {
    const parentIds = lineageOf(this.projectResourceClassification).map(({ parentId }) => parentId);

    return uniq(compact([this.projectResourceClassificationId, ...parentIds]));
  }
}
