import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that a material of one supplier is the same as a material of another. */
export class MaterialTypeConversion extends record('material-type-conversion', {
  materialSupplier: belongsTo('material-supplier', { sync: true }),
  materialSite: belongsTo('material-site', { sync: true }),
  materialType: belongsTo('material-type', { sync: true }),
  foreignMaterialSupplier: belongsTo('material-supplier', { sync: true }),
  foreignMaterialSite: belongsTo('material-site', { sync: true }),
  foreignMaterialType: belongsTo('material-type', { sync: true }),
}) {}
