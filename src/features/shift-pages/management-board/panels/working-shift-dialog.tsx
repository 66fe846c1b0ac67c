import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { DriverDayDialog } from '@features/shifts/inline-editors/driver-day-dialog';
import { TractorSwapDialog } from '@features/shifts/inline-editors/tractor-swap-dialog';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { Candidate } from '../records/shift-candidates';

interface Props {
  kind: 'tractor' | 'driver day';
  shift: Candidate;
}

/** The board's copy of a shift lacks what these editors change, so the shift itself is loaded first. */
export const WorkingShiftDialog = observer(function WorkingShiftDialog({ kind, shift }: Props) {
  const store = useService(Store);
  const { fleet, shifts, closeDialog } = useBoard();
  const load = useComputedTask(shift.id, (id) =>
    store.find('tender-job-schedule-shift', id, {
      include: 'accepted-trucker,trailer,tractor,trucker-shift-set',
      reload: true,
    }),
  );

  const loaded = load.value;
  if (loaded && kind === 'tractor')
    return (
      <TractorSwapDialog
        shift={loaded}
        reloadTrailers={fleet.reloadTrailers}
        onComplete={shifts.load.retry}
        onClose={closeDialog}
      />
    );
  if (loaded?.truckerShiftSetId)
    return <DriverDayDialog driverDayId={loaded.truckerShiftSetId} onClose={closeDialog} />;

  return (
    <Dialog title={kind === 'tractor' ? 'Swap Tractor' : 'Edit Driver Day'} size="sm" onClose={closeDialog}>
      <Loaded from={load}>{() => <p>This shift does not belong to a driver day yet.</p>}</Loaded>
    </Dialog>
  );
});
