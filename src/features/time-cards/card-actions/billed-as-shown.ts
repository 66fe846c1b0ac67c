import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import type { Maybe } from '@lib/values/presence';
import type { TimeCard } from '@records/time-cards/time-card';

interface BilledCard {
  id: string;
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
 * For an approval, which holds for the times and quantities that the user saw: a card can be taken back, lengthened and submitted
 * again meanwhile. Call it before the cards are read again; the returned function then tells which have changed.
 */
export function rememberBilled(cards: readonly BilledCard[]): (card: BilledCard) => boolean {
  const shown = new Map(cards.map((card) => [card.id, { times: timesOf(card), lines: linesOf(card) }]));

  return (card) => {
    const before = shown.get(card.id);
    if (!before) return false;

    const lines = linesOf(card);
    const ids = before.lines.size > 0 ? [...before.lines.keys(), ...lines.keys()] : [];
    return (
      timesOf(card) !== before.times || ids.some((id) => (lines.get(id) ?? 0) !== (before.lines.get(id) ?? 0))
    );
  };
}

/** Reads a card again, and fails if it bills something else than what is on the screen. The screen then has it. */
export function* expectBilledAsShown(card: TimeCard): Flow {
  const hasChanged = rememberBilled([card]);
  yield* card.reload({ include: 'service-type-unit-of-measure-quantities' });

  if (hasChanged(card))
    throw new ServerError([
      {
        status: '422',
        detail: 'Somebody has changed this time card meanwhile. Look at it again before you approve it.',
      },
    ]);
}
