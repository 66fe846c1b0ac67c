import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { TimeCardForm } from '@features/time-cards/card-form/time-card-form';
import { loadShiftForForms } from '@features/time-cards/pre-approval/load-shift-for-forms';
import { isBefore } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import type { TimeCard } from '@records/time-cards/time-card';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface CardProps {
  shiftId: string;
  /** When the driver was at work on the next shift. A new card ends by then, or the hours after it would be paid twice. */
  leftAt?: Maybe<Date>;
}

class CardOfShift extends ViewState<CardProps> {
  private card: TimeCard | undefined;

  readonly loaded = computedTask(
    this,
    () => this.props.shiftId,
    function* (id): Flow<TimeCard> {
      const shift = yield* loadShiftForForms(this.use(Store), id);
      const saved = shift.timeCards.find(({ isNew }) => !isNew);
      const card = saved ?? (yield* shift.newTimeCardTask.perform());
      const { leftAt } = this.props;
      if (!saved && leftAt && isBefore(card.startAt, leftAt) && isBefore(leftAt, card.endAt))
        card.endAt = leftAt;

      this.card = card;
      return card;
    },
  );

  override setUp(): void {
    this.onDestroy(() => {
      if (!this.card?.isSaving) this.card?.rollback();
    });
  }
}

interface Props extends CardProps {
  afterSave: () => void;
  onClose: () => void;
}

/** Creates a shift's time card, or edits the one that it has. */
export const TimeCardDialog = observer(function TimeCardDialog({ afterSave, onClose, ...props }: Props) {
  const { loaded } = useViewState(CardOfShift, props);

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
