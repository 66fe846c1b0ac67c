import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Created from a release and a ticket number; the server fills in the rest. */
export class MaterialPurchaseOrderReleaseRedemption extends record(
  'material-purchase-order-release-redemption',
  {
    ticketNumber: string,
    release: belongsTo('material-purchase-order-release', { inverse: 'redemption' }),

    broker: belongsTo('broker'),
    trucker: belongsTo('trucker'),
    materialSupplier: belongsTo('material-supplier'),
    materialType: belongsTo('material-type'),
    driver: belongsTo('user'),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
    materialTransaction: belongsTo('material-transaction'),
    purchaseOrder: belongsTo('material-purchase-order'),
  },
) {}
