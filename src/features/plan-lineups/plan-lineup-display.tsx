import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** Marks a plan, or any copy of one, that has been placed on a lineup. */
export const PlanLineupDisplay = observer(function PlanLineupDisplay({
  plan,
}: {
  plan: { readonly lineupJobProductionPlans: readonly unknown[] };
}) {
  if (plan.lineupJobProductionPlans.length === 0) return null;

  return (
    <Badge size="xs" variant="outline" icon="lineup">
      On a lineup
    </Badge>
  );
});
