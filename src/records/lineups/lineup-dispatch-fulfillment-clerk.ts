import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one runs a dispatch's fulfillment again. */
export class LineupDispatchFulfillmentClerk extends record('lineup-dispatch-fulfillment-clerk', {
  lineupDispatch: belongsTo('lineup-dispatch'),
}) {}
