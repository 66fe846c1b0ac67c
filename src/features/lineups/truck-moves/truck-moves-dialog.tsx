import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { type MovableDriverOption, movableDriversOf } from '@features/lineups/move-drivers/movable-drivers';
import { MoveDriversToPlan } from '@features/lineups/move-drivers/move-drivers-to-plan';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { formatJobName } from '@lib/labels/job-labels';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { ViewPlan } from '@records/lineup-view/plan';
import { loadShiftsOfJobs } from '@records/lineup-view/queries';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { LoadingRows } from '@ui/loading/loading-rows';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DaySummaries } from './day-summaries';
import { ManeuverBranch } from './maneuver-branch';
import { NewTruckShiftForm } from './new-truck-shift-form';
import { type PlanManeuver, TruckMoves } from './truck-moves';

interface PanelProps {
  plans: readonly SummaryPlan[];
  startPlanId?: string;
  /** Called when a truck or a driver has got a new shift on this plan. */
  afterMove: (planId: string) => void;
}

interface FromPlanProps {
  plan: ViewPlan;
  branchId: string;
  afterMove?: (planId: string) => void;
  onClose: () => void;
}

/** Opens the dialog for a plan on a lineup. The other plans of its day are loaded first. */
export const MoveTrucksFromPlanDialog = observer(function MoveTrucksFromPlanDialog(props: FromPlanProps) {
  const { plan, branchId, afterMove, onClose } = props;
  const day = useViewState(DaySummaries, { plan, branchId });

  return (
    <Dialog size="lg" title="Move Trucks" onClose={onClose}>
      <Loaded from={day.loadSummariesForToday}>
        {() => (
          <TruckMovesPanel
            plans={day.planSummariesForManeuvers}
            startPlanId={plan.id}
            afterMove={(planId) => {
              day.loadSummariesForToday.reload();
              afterMove?.(planId);
            }}
          />
        )}
      </Loaded>
    </Dialog>
  );
});

/** Moves trucks among the plans of a day. */
export const TruckMovesPanel = observer(function TruckMovesPanel({
  plans,
  startPlanId,
  afterMove,
}: PanelProps) {
  const formatDateTime = useFormatDateTime();
  const moves = useViewState(TruckMoves, { plans, startPlanId });
  const { branches, selectedChain } = moves;

  return (
    <div className="grid grid-cols-1 gap-4">
      <Select<string>
        label="From"
        value={moves.startPlanId ?? null}
        options={moves.plans.map((plan) => ({
          value: plan.id,
          label: formatJobName(plan),
          description: formatDateTime(plan.startAt, 'LT', { timeZone: zoneOf(plan) }),
        }))}
        onChange={moves.startFrom}
      />

      {moves.isMeasuring ? (
        <LoadingRows count={3} />
      ) : branches.length === 0 ? (
        <EmptyState
          icon="truck"
          title="Nowhere to move to"
          description="No other plan of this day has work for these trucks within reach."
          isCompact
        />
      ) : (
        <Card
          title={selectedChain ? 'Move' : 'Best Moves'}
          subtitle={!selectedChain && 'By the empty miles that they save.'}
          shouldAnimate={false}
          actions={
            selectedChain && (
              <Btn size="sm" onClick={() => (moves.selectedChain = undefined)}>
                Choose Another
              </Btn>
            )
          }
        >
          <CardBody>
            <ul>
              {branches.map((branch) => (
                <ManeuverBranch
                  key={branch.maneuver.goingTo.plan.id}
                  branch={branch}
                  selectedRightSideBranch={selectedChain}
                  setEndManeuver={(_, chain) => (moves.selectedChain = chain)}
                />
              ))}
            </ul>
          </CardBody>
        </Card>
      )}

      {selectedChain?.map((maneuver) => (
        <MoveCard
          key={`${maneuver.comingFrom.plan.id} ${maneuver.goingTo.plan.id}`}
          maneuver={maneuver}
          afterMove={afterMove}
        />
      ))}
    </div>
  );
});

interface MoveProps {
  maneuver: PlanManeuver;
  afterMove: (planId: string) => void;
}

/** Moves a driver who works on the plan that is left, or another truck. */
const MoveCard = observer(function MoveCard({ maneuver, afterMove }: MoveProps) {
  const [isDriverMove, setDriverMove] = useState(true);
  const [outcome, setOutcome] = useState<string | null>(null);
  const { comingFrom, goingTo } = maneuver;

  function finish(hasGoneOut: boolean) {
    setOutcome(hasGoneOut ? 'The new shift has gone out.' : 'The new shift is on the lineup, not yet sent.');
    afterMove(goingTo.plan.id);
  }

  return (
    <Card title={`To ${formatJobName(goingTo.plan)}`} shouldAnimate={false}>
      <CardBody className="grid grid-cols-1 gap-4">
        {outcome ? (
          <div className="flex items-center justify-between gap-3">
            <output>{outcome}</output>
            <Btn size="sm" onClick={() => setOutcome(null)}>
              Move Another
            </Btn>
          </div>
        ) : (
          <>
            <SegmentedInput
              label="Who moves"
              value={isDriverMove}
              options={[
                { value: true, label: 'Its drivers' },
                { value: false, label: 'Another truck' },
              ]}
              onChange={setDriverMove}
            />
            {isDriverMove ? (
              <MoveDriversToPlan
                planId={goingTo.plan.id}
                loadDrivers={() => driversOf(comingFrom.plan)}
                isDispatching
                onComplete={finish}
              />
            ) : (
              <NewTruckShiftForm plan={goingTo.plan} afterSave={finish} />
            )}
          </>
        )}
      </CardBody>
    </Card>
  );
});

function* driversOf(plan: SummaryPlan): Flow<MovableDriverOption[]> {
  return movableDriversOf(yield* loadShiftsOfJobs(plan, compact([plan.zombieJobId])));
}
