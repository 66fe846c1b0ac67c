import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { movableDriversOf } from '@features/lineups/move-drivers/movable-drivers';
import { MoveDriversToPlan } from '@features/lineups/move-drivers/move-drivers-to-plan';
import type { MovableDriverOption } from '@features/lineups/move-drivers/moved-driver-shift-form';
import { formatJobName } from '@lib/labels/job-labels';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { SHIFT_META } from '@records/lineup-view/queries';
import type { ViewShift } from '@records/lineup-view/shift';
import { rememberShifts } from '@records/lineup-view/shown-assignments';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  lineup: ViewLineup;
}

export const MoveDriversDialog = observer(function MoveDriversDialog({ panel, lineup }: Props) {
  return (
    <Dialog
      size="lg"
      title="Move Drivers Here"
      description={formatJobName(panel.plan)}
      onClose={panel.finish}
    >
      <MoveDriversToPlan
        planId={panel.plan.id}
        startAt={(panel.jobScheduleShifts.at(-1) ?? panel.plan).startAt}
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
  const [readUnchanged] = useState(() => rememberShifts(panel, [shift]));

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
        open={{
          shiftId: shift.id,
          *lineUp({ truckerId, driverId, isReadyToDispatch, isBrokered }): Flow {
            const [open] = yield* readUnchanged();
            // The driver must not lose the old shift for one that is not theirs.
            if (!open) throw new ServerError([{ detail: 'Somebody else has changed this shift.' }]);

            const linedUp = panel.createLineupJobScheduleShiftIfBlank(shift);

            yield* saveValues(
              linedUp,
              { truckerId, driverId, isReadyToDispatch, ...(linedUp.isNew && { isBrokered }) },
              { include: 'driver,trucker' },
            );
          },
        }}
        onComplete={panel.finish}
      />
    </Dialog>
  );
});

/** The drivers of the branch's other plans whose shifts start in the lineup's window. */
function* movableDrivers({ panel, lineup }: Props): Flow<MovableDriverOption[]> {
  const { startAtMin, startAtMax } = lineup;
  if (!startAtMin || !startAtMax) return [];

  const shifts = yield* panel.use(QueryAll).perform('lineup-view-only.job-schedule-shift', {
    filter: {
      broker: panel.props.branchId,
      'start-at-min': startAtMin.toISOString(),
      'start-at-max': startAtMax.toISOString(),
    },
    include: 'accepted-broker-tender-job-schedule-shift',
    meta: SHIFT_META,
  });

  return movableDriversOf(shifts.filter((shift) => !panel.jobScheduleShifts.includes(shift)));
}
