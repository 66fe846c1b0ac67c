import { belongsTo, string, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** The amount of a material at a site, as somebody has estimated it. */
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
