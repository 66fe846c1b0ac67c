import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import { adjustmentAmount } from './adjustment-amount';

/** Says how the price of a rate changes with a cost index. */
export class RateAdjustment extends record('rate-adjustment', {
  /** At this value of the index, the price does not change. */
  zeroInterceptValue: number,
  /** The part of the price that changes with the index, as a fraction of 1. */
  zeroInterceptRatio: number,
  adjustmentMin: number,
  adjustmentMax: number,
  preventRatingWhenIndexValueMissing: boolean({ default: true }),
  rate: belongsTo('rate'),
  parentRateAdjustment: belongsTo('rate-adjustment'),
  costIndex: belongsTo('cost-index', { inverse: 'rateAdjustments' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      costIndex: !this.costIndexId && validates.presence(),
      zeroInterceptValue: [validates.presence(), validates.number({ gt: 0 })],
      zeroInterceptRatio: [validates.presence(), validates.number({ gte: 0, lte: 1 })],
      adjustmentMax:
        this.adjustmentMin != null && validates.number({ gte: this.adjustmentMin, allowBlank: true }),
    }));
  }

  get currentAmount(): number {
    return this.amountAt(toNumber(this.#entry?.value));
  }

  /** Returns the amount for work on this day. While the index has no value for the day, today's counts. */
  amountOn(day: Day): number {
    const entry = this.costIndex?.entries.find((each) => each.holdsOn(day)) ?? this.#entry;

    return this.amountAt(toNumber(entry?.value));
  }

  /** Whether the index has a value for today. If not, the adjustment is missing in the price, for example the fuel surcharge. */
  get hasValueToday(): boolean {
    return !!this.#entry;
  }

  get #entry(): RecordOf<'cost-index-entry'> | undefined {
    return this.costIndex?.entries.find(({ isActive }) => isActive);
  }

  /** Returns the amount that is added to the price of a unit when the index has this value. */
  amountAt(indexValue: Maybe<number>): number {
    return adjustmentAmount(this, this.rate?.pricePerUnit ?? 0, indexValue);
  }

  copyFor(rate: RecordOf<'rate'>): RateAdjustment {
    return this.use(Store).create('rate-adjustment', {
      rate,
      costIndexId: this.costIndexId,
      zeroInterceptValue: this.zeroInterceptValue,
      zeroInterceptRatio: this.zeroInterceptRatio,
      adjustmentMin: this.adjustmentMin,
      adjustmentMax: this.adjustmentMax,
      preventRatingWhenIndexValueMissing: this.preventRatingWhenIndexValueMissing,
    });
  }
}
