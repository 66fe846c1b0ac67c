import { belongsTo, hasMany, string, number, boolean, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** Material that was bought from a supplier for a customer's work. Truckers collect it with releases. */
export class MaterialPurchaseOrder extends record('material-purchase-order', {
  status: string<'editing' | 'approved'>({ default: 'editing' }),
  quantity: number,
  transactionAtMin: dateTime,
  transactionAtMax: dateTime,
  externalPurchaseOrderId: string,
  externalSalesOrderId: string,
  isManagingRedemption: boolean({ default: true }),
  createdAt: dateTime({ readOnly: true }),

  broker: belongsTo('broker'),
  customer: belongsTo('customer'),
  materialSupplier: belongsTo('material-supplier'),
  materialSite: belongsTo('material-site'),
  materialType: belongsTo('material-type'),
  unitOfMeasure: belongsTo('unit-of-measure'),
  jobSite: belongsTo('job-site'),
  releases: hasMany('material-purchase-order-release', { inverse: 'purchaseOrder' }),
}) {}
