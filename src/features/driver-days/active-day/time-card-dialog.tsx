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

class CardOfShift extends ViewState<{ shiftId: string }> {
  private card: TimeCard | undefined;

  readonly loaded = computedTask(
    this,
    () => this.props.shiftId,
    function* (id): Flow<TimeCard> {
      const shift = yield* loadShiftForForms(this.use(Store), id);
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
  afterSave: () => void;
  onClose: () => void;
}

/** Creates a shift's time card, or edits the one that it has. */
export const TimeCardDialog = observer(function TimeCardDialog({ shiftId, afterSave, onClose }: Props) {
  const { loaded } = useViewState(CardOfShift, { shiftId });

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
