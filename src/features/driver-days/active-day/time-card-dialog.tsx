import { refusal } from '@core/errors/server-error';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { TimeCardForm } from '@features/time-cards/card-form/time-card-form';
import { loadShiftForForms } from '@features/time-cards/pre-approval/load-shift-for-forms';
import type { TimeCard } from '@records/time-cards/time-card';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

const REPLACED = 'This shift has another driver by now. Call dispatch about your hours.';

class CardOfShift extends ViewState<Pick<Props, 'shiftId' | 'driverId'>> {
  private card: TimeCard | undefined;

  readonly loaded = computedTask(
    this,
    () => this.props.shiftId,
    function* (id): Flow<TimeCard> {
      const { driverId } = this.props;
      const shift = yield* loadShiftForForms(this.use(Store), id);
      if (driverId && shift.sellerOperationsContactId !== driverId) throw refusal(REPLACED);

      this.card = shift.timeCards.find(({ isNew }) => !isNew) ?? (yield* shift.newTimeCardTask.perform());

      return this.card;
    },
  );

  override setUp(): void {
    this.onDestroy(() => {
      if (!this.card?.isSaving) this.card?.rollback();
    });
  }
}

interface Props {
  shiftId: string;
  /** Give this if the page may be out of date. If the shift has another driver by now, that driver's card does not open. */
  driverId?: string;
  afterSave: () => void;
  onClose: () => void;
}

/** Creates a shift's time card, or edits the one that it has. */
export const TimeCardDialog = observer(function TimeCardDialog({
  shiftId,
  driverId,
  afterSave,
  onClose,
}: Props) {
  const { loaded } = useViewState(CardOfShift, { shiftId, driverId });

  return (
    <Dialog
      title="Time Card"
      description={loaded.value?.tenderJobScheduleShift?.jobProductionPlan?.jobName}
      onClose={onClose}
    >
      <Loaded from={loaded}>
        {(timeCard) => <TimeCardForm timeCard={timeCard} afterSave={afterSave} onCancel={onClose} />}
      </Loaded>
    </Dialog>
  );
});
