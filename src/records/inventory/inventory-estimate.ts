import { belongsTo, string, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** How much of a material somebody saw at a site. */
export class InventoryEstimate extends record('inventory-estimate', {
  estimatedAt: dateTime,
  amountTons: number,
  description: string,

  materialSite: belongsTo('material-site', { inverse: 'inventoryEstimates' }),
  materialType: belongsTo('material-type', { inverse: 'inventoryEstimates' }),
  materialSupplier: belongsTo('material-supplier'),
  broker: belongsTo('broker'),
  createdBy: belongsTo('user'),
}) {
  get displayAt() {
    return this.estimatedAt;
  }
}
