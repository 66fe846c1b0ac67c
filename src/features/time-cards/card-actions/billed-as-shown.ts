import { refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import type { Maybe } from '@lib/values/presence';
import type { TimeCard } from '@records/time-cards/time-card';
import { STATUS_HISTORY } from './change-time-card-status';

export interface BilledCard {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  totalHours: Maybe<number>;
  serviceTypeUnitOfMeasureQuantities: readonly { id: string; quantity: Maybe<number> }[];
}

const timesOf = ({ startAt, endAt, totalHours }: BilledCard) =>
  `${startAt?.getTime() ?? ''} ${endAt?.getTime() ?? ''} ${totalHours ?? ''}`;

const linesOf = ({ serviceTypeUnitOfMeasureQuantities: lines }: BilledCard) =>
  new Map(lines.map(({ id, quantity }) => [id, quantity ?? 0]));

/**
 * Returns the times and quantities that an approval is for. Compare them before you approve, because a driver can take a card back,
 * lengthen it and submit it again.
 */
export function billedOf(card: BilledCard) {
  return { times: timesOf(card), lines: linesOf(card) };
}

export function billsOtherwise(card: BilledCard, shown: ReturnType<typeof billedOf>): boolean {
  const { times, lines } = billedOf(card);
  const ids = shown.lines.size > 0 ? [...shown.lines.keys(), ...lines.keys()] : [];

  return times !== shown.times || ids.some((id) => (lines.get(id) ?? 0) !== (shown.lines.get(id) ?? 0));
}

/** Reads a card again, and fails if its times or quantities differ from those of `shownCard`, which the user sees. */
export function* expectBilledAsShown(card: TimeCard, shownCard: BilledCard): Flow {
  const shown = billedOf(shownCard);
  yield* card.reload({ include: `service-type-unit-of-measure-quantities,${STATUS_HISTORY}` });

  if (billsOtherwise(card, shown))
    throw refusal('Somebody has changed this time card meanwhile. Look at it again before you approve it.');
}
