import { useApp } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import type { Size } from '@ui/theme/size';
import { observer } from 'mobx-react-lite';
import { ShiftFeedbackReasons } from './shift-feedback-reasons';

const COUNTDOWN = 3000;
const TOP_RATING = 5;

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  /** Called with the love feedback that the shift already has. */
  onOpen?: (feedbackId: string) => void;
  size?: Size;
}

/** Praises a shift's driver in one click. It stays disabled when the catalogue has no love reason. */
export const LoveFeedbackButton = observer(function LoveFeedbackButton({ shift, onOpen, size }: Props) {
  const app = useApp();

  const target = useComputedTask(shift.id, function* () {
    const worked = yield* shift.load('acceptedBrokerTenderJobScheduleShift');
    const reason = yield* app.use(ShiftFeedbackReasons).love.load();
    if (!worked || !reason) return null;

    yield* worked.load('shiftFeedbacks', { include: 'reason' });
    yield* worked.load('sellerOperationsContact');
    return { worked, reason };
  }).value;

  const love = target?.worked.shiftFeedbacks.find(
    ({ isNew, reasonId }) => !isNew && reasonId === target.reason.id,
  );

  function act() {
    if (love) return onOpen?.(love.id);
    if (!target) return;

    const { worked, reason } = target;

    return trySave(
      app.use(Store).create('shift-feedback'),
      {
        tenderJobScheduleShift: worked,
        reason,
        rating: TOP_RATING,
        createdById: app.use(SessionUser).userId,
      },
      {
        onSuccess: () =>
          app
            .use(FlashMessages)
            .love(worked.driver?.name ? `Feedback sent to ${worked.driver.name}` : 'Feedback added to shift'),
      },
    );
  }

  return (
    <ClickTaskButton
      icon="heart"
      size={size}
      tone={love && 'pink'}
      isDisabled={!target}
      isCancellable={!love}
      waitFor={COUNTDOWN}
      onClick={act}
    >
      {love ? 'Loved' : 'Love'}
    </ClickTaskButton>
  );
});
