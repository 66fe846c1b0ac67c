import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';

/** Turns on location tracking on a user's phone. The phone asks the user first, unless a shift is running. */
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
