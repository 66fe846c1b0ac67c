import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { roundTogether } from '@lib/numbers/arithmetic';
import { formatCurrency } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { findDriverDay } from '@records/driver-days/find-driver-day';
import { isPendingAllocation, type ShortfallGroup } from '@records/driver-days/shortfall-groups';
import { TimeCardShortfallAllocationQuantity } from '@records/driver-days/time-card-shortfall-allocation-quantity';
import { UnitOptions } from '@records/option-lists/unit-options';
import type { TimeCard } from '@records/time-cards/time-card';

export interface ShortfallProps {
  driverDay: RecordOf<'trucker-shift-set'>;
  /** "broker" is the side on which the trucker is paid. */
  perspective: 'customer' | 'broker';
}

interface Props extends ShortfallProps {
  group: ShortfallGroup;
  /** The existing allocation, if the shortfall was allocated before. */
  allocation?: RecordOf<'driver-day-shortfall-allocation'>;
}

/** Spreads one shortfall over the cards of its shifts, at first evenly. */
export class ShortfallAllocationForm extends ViewState<Props> {
  readonly timeCards = this.props.driverDay.timeCards.filter(({ tenderJobScheduleShiftId }) =>
    this.props.group.constrained_driver_day_tender_job_schedule_shift_ids?.includes(
      Number(tenderJobScheduleShiftId),
    ),
  );

  /** Whole percentages, by card id. */
  @tracked accessor percents: Readonly<Record<string, number>> = this.props.allocation
    ? percentsOf(this.props.allocation)
    : evenPercents(this.timeCards);

  private readonly openedPercents = this.percents;

  readonly validations: Validations = validations(this, () => ({
    percents: validates.inline(() => {
      // An allocation may still name a card that has been deleted since.
      const percents = this.shares.map(({ percent }) => percent);

      return (
        (sumBy(percents, (each) => each) === 100 && percents.every(Number.isInteger)) ||
        'The shares must be whole percents that add up to 100.'
      );
    }),
  }));

  get amount(): number {
    return amountOf(this.props.group);
  }

  setPercent(card: TimeCard, percent: number): void {
    this.percents = { ...this.percents, [card.id]: percent };
  }

  get shares() {
    const percents = this.timeCards.map(({ id }) => this.percents[id] ?? 0);
    const quantities = roundTogether(
      percents.map((percent) => (this.amount * percent) / 100),
      2,
    );

    return this.timeCards.map((card, index) => ({
      card,
      percent: percents[index] ?? 0,
      quantity: quantities[index] ?? 0,
    }));
  }

  *save(): Flow {
    const { group, perspective } = this.props;
    const timeCardShortfallAllocationQuantitiesAttributes = this.shares.map(
      ({ card, percent, quantity }) =>
        new TimeCardShortfallAllocationQuantity(this.app, {
          time_card_id: card.id,
          percentage: percent / 100,
          quantity,
        }),
    );

    yield* this.expectAsShown();

    const { allocation: existing } = this.props;
    if (existing) {
      // A colleague may have changed the shares that this user has left alone.
      if (this.percents !== this.openedPercents || existing.quantity !== this.amount)
        yield* saveValues(existing, {
          quantity: this.amount,
          timeCardShortfallAllocationQuantitiesAttributes,
        });
      return;
    }

    const units = yield* this.use(UnitOptions).billableUnits.load();
    const constraintIds = compact(group.driver_day_time_card_constraint_details?.map(({ id }) => id) ?? []);
    const allocation = this.use(Store).create('driver-day-shortfall-allocation', {
      quantity: this.amount,
      timeCards: this.timeCards,
      timeCardIds: this.timeCards.map(({ id }) => id),
      shiftSetTimeCardConstraintIds: constraintIds,
      serviceTypeUnitOfMeasure: units.find((unit) =>
        perspective === 'customer' ? unit.isShortfallCustomerAmount : unit.isShortfallBrokerAmount,
      ),
      timeCardShortfallAllocationQuantitiesAttributes,
    });

    yield* saveValues(allocation);
  }

  /**
   * Reads the day again. Fails if a colleague has allocated the shortfall, which would then be paid twice, or has changed one of
   * the cards.
   */
  private *expectAsShown(): Flow {
    const { driverDay, group, perspective, allocation } = this.props;
    const { amount } = this;

    yield* findDriverDay(this.app, String(driverDay.orderedShiftIds[0]));
    const present = shortfallGroupsOf(driverDay, perspective).find((each) => keyOf(each) === keyOf(group));

    if (!allocation && present?.is_shortfall_allocated)
      throw refusal('This shortfall has already been allocated. Cancel this one to see how.');
    if (!present || !(allocation || isPendingAllocation(present)))
      throw refusal('The day has changed meanwhile, and this shortfall can no longer be allocated.');
    if (amountOf(present) !== amount)
      throw refusal(
        `The shortfall is now ${formatCurrency(amountOf(present))}. Look at the shares, then try again.`,
      );
  }
}

/** Returns one side's shortfalls of a day, one for each group of shifts. */
export function shortfallGroupsOf(
  { customerShortfallCalculationDetails, brokerShortfallCalculationDetails }: ShortfallProps['driverDay'],
  perspective: ShortfallProps['perspective'],
): readonly ShortfallGroup[] {
  return perspective === 'customer' ? customerShortfallCalculationDetails : brokerShortfallCalculationDetails;
}

export const keyOf = (group: ShortfallGroup) =>
  String(group.constrained_driver_day_tender_job_schedule_shift_ids);
export const amountOf = (group: ShortfallGroup) => toNumber(group.shortfall_amount) ?? 0;

function percentsOf(allocation: RecordOf<'driver-day-shortfall-allocation'>): Record<string, number> {
  return Object.fromEntries(
    allocation.timeCardShortfallAllocationQuantitiesAttributes.map((share) => [
      String(share.time_card_id),
      share.editablePercentage ?? 0,
    ]),
  );
}

function evenPercents(cards: readonly TimeCard[]): Record<string, number> {
  const even = Math.floor(100 / cards.length);

  return Object.fromEntries(
    cards.map(({ id }, index) => [id, index === 0 ? 100 - even * (cards.length - 1) : even]),
  );
}
