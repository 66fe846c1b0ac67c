import { meta } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

/** Returns null for the number 0, which means that nothing was booked. The text "0.0" is a real total. */
const amountOf = (value: Maybe<Numeric>) => (value ? toNumber(value) : null);

/** A project or a part of it, with its revenue, cost and profit so far. Queries must name these meta keys. */
export class HasActualAmounts extends record(
  'has-actual-amounts',
  {
    meta: meta<Record<`actual_${'revenue' | 'cost' | 'profit'}_amount`, Numeric | null>>(),
  },
  { abstract: true },
) {
  get actualRevenueAmount(): number | null {
    return amountOf(this.meta.actual_revenue_amount);
  }

  get actualCostAmount(): number | null {
    return amountOf(this.meta.actual_cost_amount);
  }

  get actualProfitAmount(): number | null {
    return amountOf(this.meta.actual_profit_amount);
  }
}
