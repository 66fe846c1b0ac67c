import { derived } from '@core/reactive/derived';
import { useService } from '@core/services/use-service';
import { CrewClashes } from '@features/plans/crew-clashes/crew-clashes';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import type { BoardPlanObject } from '../changes/board-plan-object';
import { crewCountsOf } from '../changes/crew-counts';
import { type BoardRow, isCrewRow, isHeldBy } from '../rows/row-rules';

interface Props {
  object: BoardPlanObject;
  row: BoardRow | null;
}

/**
 * Shows how many of the plan's people, machines and trucks are confirmed. In the row of a person who is not free, it says why.
 */
export const PlanProgress = observer(function PlanProgress({ object, row }: Props) {
  const { absences } = useCrewBoard();
  const clashes = useService(CrewClashes);
  const { jobProductionPlan: plan, uncancelledShifts: shifts } = object;
  const { assigned, total } = crewCountsOf(plan);
  const accepted = shifts.filter((shift) => shift.isAccepted || shift.timeCardStatusStatus).length;

  const clashingCount = derived(
    () => object.requirements.filter((each) => clashes.of(each, absences.all).length > 0).length,
  );
  const clashOfRow = derived(() => {
    const place = isCrewRow(row) && object.requirements.find((each) => isHeldBy(each, row));
    return place ? clashes.of(place, absences.all).join(', ') : '';
  });
  const tally = (what: string, certain: number, needed: number) =>
    needed > 0 && (
      <span className={cn(certain < needed && !isCalledOff(plan) && 'font-medium text-warning-ink')}>
        {what} {certain}/{needed}
      </span>
    );

  return (
    <div className="text-ink-muted">
      <Facts
        of={[
          tally('Crew', assigned, total),
          clashingCount > 0 && (
            <span data-tone="red" className="font-medium text-tone-ink">
              {clashingCount} not free
            </span>
          ),
          tally('Trucks', accepted, shifts.length),
        ]}
      />
      {clashOfRow && (
        <p data-tone="red" className="wrap-break-word text-tone-ink">
          {clashOfRow}
        </p>
      )}
    </div>
  );
});
