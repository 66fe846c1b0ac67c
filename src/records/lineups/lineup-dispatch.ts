import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, meta, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving one sends out the ready shifts of a lineup. The server then creates their tenders, which it calls the fulfillment. */
export class LineupDispatch extends record('lineup-dispatch', {
  comment: string,
  autoOfferCustomerTenders: boolean({ default: true }),
  autoOfferTruckerTenders: boolean({ default: true }),
  autoAcceptTruckerTenders: boolean({ default: true }),

  isFulfilled: boolean({ readOnly: true }),
  isFulfilling: boolean({ readOnly: true }),
  fulfillmentCount: number({ readOnly: true }),
  fulfilledWithAutoOffer: boolean({ readOnly: true }),
  fulfillmentResult: string<'success' | 'failure'>({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  meta: meta<{ fulfillment_results: unknown }>(),

  lineup: belongsTo('lineup', { inverse: 'lineupDispatches' }),
  lineupDispatchShifts: hasMany('lineup-dispatch-shift', { inverse: 'lineupDispatch' }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  get lineupDispatchShiftsLength(): number {
    return this.lineupDispatchShifts.length;
  }

  get isSuccessful(): boolean {
    return this.fulfillmentResult === 'success';
  }

  /** Whether the server has yet to create the tenders, or is creating them. */
  get isPending(): boolean {
    return !!this.isFulfilling || (!this.isFulfilled && !this.fulfillmentResult);
  }

  get hasFailed(): boolean {
    return this.fulfillmentResult === 'failure';
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ lineup: validates.presence() }));
  }
}
