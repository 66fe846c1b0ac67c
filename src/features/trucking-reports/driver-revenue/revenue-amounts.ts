import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { isPendingAllocation, type ShortfallGroup } from '@records/driver-days/shortfall-groups';

interface Card {
  readonly brokerAmount: Maybe<number>;
  readonly serviceTypeUnitOfMeasureQuantities: readonly {
    readonly isShortfall: boolean | undefined;
    readonly amountBroker: Maybe<number>;
  }[];
}

/** Adds up the shortfalls on the time cards: what the branch paid because a day earned less than the guaranteed minimum. */
export function shortfallOf(cards: readonly Card[]): number {
  const lines = cards.flatMap((card) => card.serviceTypeUnitOfMeasureQuantities);

  return sumBy(
    lines.filter(({ isShortfall }) => isShortfall),
    'amountBroker',
  );
}

export function totalOf(cards: readonly Card[]): number {
  return sumBy(cards, 'brokerAmount');
}

/** Returns the total of the time cards without their shortfalls. */
export function amountOf(cards: readonly Card[]): number {
  return totalOf(cards) - shortfallOf(cards);
}

function isGroupApplicableForShift(shift: Maybe<{ id: string }>, group: ShortfallGroup): boolean {
  const { is_on_shortfall_tender, constrained_driver_day_tender_job_schedule_shift_ids: ids = [] } = group;

  return Boolean(shift && is_on_shortfall_tender && ids.includes(Number(shift.id)));
}

/** Adds up the shortfalls that are on no time card yet. They are not part of any total. */
export function pendingShortfallOf(
  shifts: readonly { id: string }[],
  groups: readonly ShortfallGroup[],
): number {
  const applicable = groups.filter((group) =>
    shifts.some((shift) => isGroupApplicableForShift(shift, group)),
  );

  return sumBy(applicable.filter(isPendingAllocation), 'shortfall_amount');
}
