import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one runs a dispatch again, which creates the tenders that are missing. */
export class LineupDispatchFulfillmentClerk extends record('lineup-dispatch-fulfillment-clerk', {
  lineupDispatch: belongsTo('lineup-dispatch'),
}) {}
