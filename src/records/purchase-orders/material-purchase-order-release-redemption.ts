import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that a release was used for a ticket. Create it with the release and the ticket number, and the server adds the rest. */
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
