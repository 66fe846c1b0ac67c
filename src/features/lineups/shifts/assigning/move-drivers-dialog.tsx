import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { type MovableDriverOption, movableDriversOf } from '@features/lineups/move-drivers/movable-drivers';
import { MoveDriversToPlan } from '@features/lineups/move-drivers/move-drivers-to-plan';
import { startOfMove } from '@features/lineups/move-drivers/start-of-move';
import { workInReach } from '@features/lineups/move-drivers/work-in-reach';
import { formatJobName } from '@lib/labels/job-labels';
import { Clock } from '@platform/clock/clock';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { SHIFT_META } from '@records/lineup-view/queries';
import type { ViewShift } from '@records/lineup-view/shift';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  lineup: ViewLineup;
}

export const MoveDriversDialog = observer(function MoveDriversDialog({ panel, lineup }: Props) {
  const clock = useService(Clock);
  const lastShift = panel.jobScheduleShifts.at(-1);

  return (
    <Dialog
      size="lg"
      title="Move Drivers Here"
      description={formatJobName(panel.plan)}
      onClose={panel.finish}
    >
      <MoveDriversToPlan
        planId={panel.plan.id}
        startAt={lastShift && startOfMove(lastShift, clock.now())}
        loadDrivers={() => movableDrivers({ panel, lineup })}
        onComplete={panel.finish}
      />
    </Dialog>
  );
});

/** Puts a driver who works elsewhere on a shift that no trucker has accepted yet. */
export const MoveDriverOntoShiftDialog = observer(function MoveDriverOntoShiftDialog({
  panel,
  lineup,
  shift,
}: Props & { shift: ViewShift }) {
  return (
    <Dialog
      size="lg"
      title="Move a Driver to This Shift"
      description={formatJobName(panel.plan)}
      onClose={panel.finish}
    >
      <MoveDriversToPlan
        planId={panel.plan.id}
        startAt={shift.startAt}
        loadDrivers={() => movableDrivers({ panel, lineup })}
        openShift={shift}
        onComplete={panel.finish}
      />
    </Dialog>
  );
});

/** The drivers of other plans whose shifts start in the lineup's window. */
function* movableDrivers({ panel, lineup }: Props): Flow<MovableDriverOption[]> {
  const { startAtMin, startAtMax } = lineup;
  if (!startAtMin || !startAtMax) return [];

  const shifts = yield* panel.use(QueryAll).perform('lineup-view-only.job-schedule-shift', {
    filter: {
      ...workInReach(panel, panel.props.branchId),
      'start-at-min': startAtMin.toISOString(),
      'start-at-max': startAtMax.toISOString(),
    },
    include: 'accepted-broker-tender-job-schedule-shift',
    meta: SHIFT_META,
  });

  return movableDriversOf(shifts.filter((shift) => !panel.jobScheduleShifts.includes(shift)));
}
