import { derived } from '@core/reactive/derived';
import { NearView } from '@ui/scrolling/near-view';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { BoardPlan } from '../records/schedule';
import { PlanCard } from './plan-card';

const CARD_HEIGHT = 84;

export function PlanCards({ plans }: { plans: readonly BoardPlan[] }) {
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,13rem),1fr))] gap-1 empty:hidden">
      {plans.map((plan) => (
        <Item key={plan.id} plan={plan} />
      ))}
    </ul>
  );
}

const Item = observer(function Item({ plan }: { plan: BoardPlan }) {
  const { moves, drag } = useBoard();
  const dragId = `plan-${plan.id}`;

  return (
    <NearView
      as="li"
      height={CARD_HEIGHT}
      placeholder={plan.label}
      isKept={drag.wasLastPickedUp(dragId)}
      aria-busy={derived(() => moves.isMoving(plan))}
      className="min-w-0 transition-opacity aria-busy:opacity-50"
    >
      <PlanCard {...{ plan, dragId }} />
    </NearView>
  );
});
