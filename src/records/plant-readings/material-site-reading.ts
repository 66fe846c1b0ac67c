import { belongsTo, string, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

export class MaterialSiteReading extends record('material-site-reading', {
  readingAt: dateTime,
  value: number,
  rawMaterialKind: string,
  rawMaterialDescription: string,
  rawMaterialFeederNumber: string,

  materialSite: belongsTo('material-site', { sync: true }),
  materialSiteMeasure: belongsTo('material-site-measure', { inverse: 'materialSiteReadings', sync: true }),
  materialSiteReadingMaterialType: belongsTo('material-site-reading-material-type', { sync: true }),
  materialType: belongsTo('material-type', { sync: true }),
  materialSiteReadingRawMaterialType: belongsTo('material-site-reading-material-type', { sync: true }),
  rawMaterialType: belongsTo('material-type', { sync: true }),
  materialSupplier: belongsTo('material-supplier', { sync: true }),
  broker: belongsTo('broker', { sync: true }),
}) {}
