import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { Btn } from '@ui/buttons/btn';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';

const QUESTION = {
  title: 'Hide this message?',
  message: 'It leaves the plan’s messages and its activity, and its drivers no longer see it in their day.',
  confirmLabel: 'Hide',
  isDestructive: true,
};

interface BroadcastMessageHideProps {
  messageId: string;
  afterHide: () => void;
}

export const BroadcastMessageHide = observer(function BroadcastMessageHide({
  messageId,
  afterHide,
}: BroadcastMessageHideProps) {
  const store = useService(Store);
  const confirm = useService(Confirm);

  const hideMessageTask = useTask({ policy: 'drop' }, function* () {
    if (!(yield* confirm.ask(QUESTION))) return;

    yield* toTheEnd(store, function* () {
      const message = yield* store.find('job-production-plan-broadcast-message', messageId);
      yield* saveValues(message, { isHidden: true });
    });
    afterHide();
  });

  return (
    <Btn
      icon="eye-slash"
      aria-label="Hide message"
      isPending={hideMessageTask.isRunning}
      onClick={() => hideMessageTask.start()}
    />
  );
});
