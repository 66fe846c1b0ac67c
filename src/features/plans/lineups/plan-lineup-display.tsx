import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';

/** Marks a plan, or any copy of one, that has been placed on a lineup. */
export const PlanLineupDisplay = observer(function PlanLineupDisplay({
  plan,
}: {
  plan: { readonly lineupJobProductionPlans: readonly unknown[] };
}) {
  if (plan.lineupJobProductionPlans.length === 0) return null;

  return (
    <span title="On a lineup" className="relative flex text-ink-subtle">
      <Icon name="lineup" size="sm" />
      <span className="sr-only">On a lineup</span>
    </span>
  );
});
