import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { BoardPlanObject } from '../changes/board-plan-object';
import { crewCountsOf } from '../changes/crew-counts';

/** How many of the plan's people, machines and trucks are certain. */
export const PlanProgress = observer(function PlanProgress({ object }: { object: BoardPlanObject }) {
  const { jobProductionPlan: plan, uncancelledShifts: shifts } = object;
  const { assigned, total } = crewCountsOf(plan);
  const accepted = shifts.filter((shift) => shift.isAccepted || shift.timeCardStatusStatus).length;

  return (
    <div className="text-ink-muted">
      <Facts
        of={[
          total > 0 && `Crew ${assigned}/${total}`,
          shifts.length > 0 && `Trucks ${accepted}/${shifts.length}`,
        ]}
      />
    </div>
  );
});
