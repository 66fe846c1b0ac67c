import { isObject } from '@lib/values/objects';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { BoardPlanObject } from '../changes/board-plan-object';

function crewOf(counts: unknown): string | null {
  if (!isObject(counts)) return null;

  const kinds = Object.values(counts).filter(isObject);
  const sumOf = (key: string) => kinds.reduce((sum, kind) => sum + (Number(kind[key]) || 0), 0);
  const total = sumOf('total');

  return total > 0 ? `Crew ${sumOf('assigned')}/${total}` : null;
}

/** How many of the plan's people, machines and trucks are certain. */
export const PlanProgress = observer(function PlanProgress({ object }: { object: BoardPlanObject }) {
  const { jobProductionPlan: plan, uncancelledShifts: shifts } = object;
  const accepted = shifts.filter((shift) => shift.isAccepted || shift.timeCardStatusStatus).length;
  const facts = [
    crewOf(plan.meta.crew_requirement_counts),
    shifts.length > 0 ? `Trucks ${accepted}/${shifts.length}` : null,
  ];

  return (
    <div className="text-ink-muted">
      <Facts of={facts} />
    </div>
  );
});
