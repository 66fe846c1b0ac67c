import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Transform } from '@core/store/transforms';
import { roundTo } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import { foundById } from '../reference/found-by-id';

interface WireShare {
  time_card_id?: Maybe<string | number>;
  quantity?: Maybe<Numeric>;
  percentage?: Maybe<Numeric>;
}

const QUANTITY_TOLERANCE = 0.02;

/** A time card's share of a driver day's shortfall. `percentage` is a fraction of 1, while users edit whole percents. */
export class TimeCardShortfallAllocationQuantity {
  @tracked accessor time_card_id: Maybe<string | number>;
  @tracked accessor quantity: number | null;
  @tracked accessor percentage: number | null;
  /** The shortfall of the whole day. The client needs it to work out the share, and does not send it. */
  @tracked accessor totalShortfallAmount: Maybe<number>;
  @tracked private accessor editedPercentage: Maybe<number>;

  readonly timeCardTask = foundById(this, 'time-card', () => this.time_card_id);

  constructor(
    readonly app: App,
    share: WireShare,
  ) {
    const percentage = toNumber(share.percentage);

    this.time_card_id = share.time_card_id;
    this.quantity = toNumber(share.quantity);
    this.percentage = percentage && roundTo(percentage, 2);
  }

  get timeCard(): RecordOf<'time-card'> | undefined {
    return this.timeCardTask.value;
  }

  get updatedPercentage(): Maybe<number> {
    return this.editedPercentage ?? this.percentage;
  }

  set updatedPercentage(percentage: Maybe<number>) {
    this.editedPercentage = percentage;
  }

  get editablePercentage(): number | null {
    return this.shareOf(100);
  }

  get updatedQuantity(): number | null {
    return this.shareOf(this.totalShortfallAmount);
  }

  /** Whether the user's edit changes the quantity by more than rounding does. */
  get isQuantityUpdated(): boolean {
    const { updatedQuantity, quantity } = this;
    if (updatedQuantity == null || quantity == null) return true;

    return roundTo(Math.abs(updatedQuantity - quantity), 4) > QUANTITY_TOLERANCE;
  }

  private shareOf(whole: Maybe<number>): number | null {
    return whole == null || this.updatedPercentage == null
      ? null
      : roundTo(whole * this.updatedPercentage, 2);
  }
}

export const asShortfallShares: Transform<readonly TimeCardShortfallAllocationQuantity[]> = {
  deserialize: (wire, app) =>
    Array.isArray(wire)
      ? wire.map((share: WireShare) => new TimeCardShortfallAllocationQuantity(app, share))
      : [],
  serialize: (shares) =>
    shares.map(({ quantity, percentage, time_card_id }) => ({ quantity, percentage, time_card_id })),
};
