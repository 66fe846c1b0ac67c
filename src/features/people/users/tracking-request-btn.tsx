import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';

/** Has a user's phone turn on location tracking. The phone asks its user first, unless a shift is under way. */
export const TrackingRequestBtn = observer(function TrackingRequestBtn({ userId }: { userId: string }) {
  const store = useService(Store);

  const askTask = useTask({ policy: 'drop' }, function* (): Flow {
    yield* trySave(
      store.create('user-location-tracking-instruction', { userId }),
      { locationTrackingKind: 'locationTracking', locationTrackingAction: 'start' },
      { successMessage: 'The phone was asked to turn on location tracking.' },
    );
  });

  return (
    <Btn size="sm" isPending={askTask.isRunning} onClick={() => askTask.start()}>
      Ask to Turn On
    </Btn>
  );
});
