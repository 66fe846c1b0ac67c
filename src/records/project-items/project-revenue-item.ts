import { belongsTo, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { joinPresent } from '@lib/text/join';

const PART = { inverse: 'projectRevenueItem' };

/** An item for which the developer pays, such as a number of tons of asphalt. */
export class ProjectRevenueItem extends record(
  'project-revenue-item',
  {
    description: string,
    externalDeveloperRevenueItemId: string,
    developerQuantityEstimate: number,

    project: belongsTo('project', { inverse: 'revenueItems' }),
    revenueClassification: belongsTo('project-revenue-classification'),
    unitOfMeasure: belongsTo('unit-of-measure'),
    projectPhaseRevenueItems: hasMany('project-phase-revenue-item', PART),
    priceEstimates: hasMany('project-revenue-item-price-estimate', PART),
    quantityEstimates: hasMany('project-revenue-item-quantity-estimate', PART),
  },
  { is: ['has-actual-amounts'] },
) {
  get name(): string {
    return this.description || this.revenueClassification?.name || '';
  }

  get label(): string {
    return joinPresent([this.externalDeveloperRevenueItemId, this.name], ' - ');
  }
}
