import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { LineupScenarioSolution } from '@records/lineup-scenarios/lineup-scenario-solution';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { ListItem } from '@ui/lists/list-item';
import { Spinner } from '@ui/loading/spinner';
import { MenuItem } from '@ui/overlays/menu';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LimitsDialog } from './limits-dialog';
import { SolutionApplication } from './solution-application';
import { truckersOf } from './solution-truckers';
import { SolutionTruckersList } from './solution-truckers-list';

interface Props {
  solution: LineupScenarioSolution;
  /** The newest solution opens by itself. */
  isLast: boolean;
  lineupJobScheduleShifts: readonly ViewLineupShift[];
  onDelete: () => void;
  onDeleteScenario: () => void;
}

export const ScenarioSolution = observer(function ScenarioSolution(props: Props) {
  const { solution, isLast, onDelete, onDeleteScenario } = props;
  const formatDateTime = useFormatDateTime();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const {
    saveLineupShiftsTask: apply,
    totalCount,
    successCount,
    failedCount,
  } = useViewState(SolutionApplication, {
    solution,
  });
  const [choice, setChoice] = useState<boolean>();
  const [isEditingLimits, setEditingLimits] = useState(false);

  const isExpanded = choice ?? isLast;
  const {
    lineupScenario: scenario,
    assignments,
    averageCostPerAssignment: cost,
    zeroCostAssignments,
  } = solution;
  // A trucker keeps the shifts that the solver did not look at, such as those that were dispatched.
  const solvedIds = new Set(assignments.map((each) => String(each.lineup_job_schedule_shift_id)));
  const assigned = truckersOf(solution).filter((trucker) => trucker.assignmentCount > 0);

  return (
    <ListItem
      title={`Solution of ${formatDateTime(solution.createdAt, 'LT', { timeZone })}`}
      subtitle={
        solution.hasAssignments && (
          <Facts
            of={[
              countOf(assignments.length, 'shift'),
              countOf(assigned.length, 'trucker'),
              // The solver's costs are points, not dollars.
              `${formatNumber(cost, { format: '0,0.[0]' })} cost points a shift, the fewer the better`,
              zeroCostAssignments.length > 0 &&
                `${countOf(zeroCostAssignments.length, 'shift')} without cost points`,
            ]}
          />
        )
      }
      onClick={() => setChoice(!isExpanded)}
      aside={solution.isSolving ? <Spinner /> : solution.isInfeasible && <Badge tone="red">Infeasible</Badge>}
      actions={
        !solution.isSolving && (
          <>
            <Btn size="sm" onClick={() => setEditingLimits(true)}>
              Limits
            </Btn>
            {solution.hasAssignments && (
              <Btn size="sm" isPending={apply.isRunning} onClick={() => apply.start()}>
                Apply
              </Btn>
            )}
            {isEditingLimits && scenario && (
              <LimitsDialog solution={solution} scenario={scenario} onClose={() => setEditingLimits(false)} />
            )}
          </>
        )
      }
      menu={
        <>
          <MenuItem icon="trash-alt" isDestructive onClick={onDelete}>
            Delete Solution
          </MenuItem>
          <MenuItem icon="trash-alt" isDestructive onClick={onDeleteScenario}>
            Delete Scenario
          </MenuItem>
        </>
      }
    >
      {!solution.isSolving && !solution.hasAssignments && (
        <p className="text-ink-muted">
          {solution.isInfeasible
            ? 'No solution was found: the limits leave some shifts without a trucker. Loosen them and solve again.'
            : 'The solver found nothing to assign.'}
        </p>
      )}
      {isExpanded && assigned.length > 0 && (
        <SolutionTruckersList
          truckers={assigned}
          lineupJobScheduleShifts={props.lineupJobScheduleShifts.filter(({ id }) => solvedIds.has(id))}
        />
      )}
      {totalCount > 0 && (
        <output className="block pt-1 font-medium">
          {successCount} of {totalCount} assigned{failedCount > 0 && `, ${failedCount} failed`}
        </output>
      )}
      <ServerErrors errors={apply.serverErrors} className="relative mt-2" />
    </ListItem>
  );
});
