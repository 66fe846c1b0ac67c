import type { BoardPlan } from '../records/schedule';
import { PlanCard } from './plan-card';

export function PlanCards({ plans }: { plans: readonly BoardPlan[] }) {
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,13rem),1fr))] gap-1 empty:hidden">
      {plans.map((plan) => (
        <PlanCard key={plan.id} plan={plan} />
      ))}
    </ul>
  );
}
