import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { ChooseDriverDialog, ChooseTrailerDialog } from '@features/shifts/assigning/choose-dialogs';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  kind: 'driver' | 'trailer';
  /** The id of the accepted tender shift. */
  id: string;
}

/** The driver or the trailer of a shift that a trucker has accepted. */
export const WorkingShiftChoice = observer(function WorkingShiftChoice({ panel, kind, id }: Props) {
  const shift = useComputedTask(id, (shiftId) =>
    panel.use(Store).find('tender-job-schedule-shift', shiftId, {
      include: 'tender.seller,job-schedule-shift.job,seller-operations-contact,trailer',
      reload: true,
    }),
  );

  const ChooseDialog = kind === 'driver' ? ChooseDriverDialog : ChooseTrailerDialog;
  const title = kind === 'driver' ? 'Choose Driver' : 'Choose Trailer';

  return shift.value ? (
    <ChooseDialog shift={shift.value} afterSave={panel.props.refreshPlan} onClose={panel.closeDialog} />
  ) : (
    <LoadingDialog title={title} from={shift} onClose={panel.closeDialog} />
  );
});
