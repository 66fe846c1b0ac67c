import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { poll } from '@data/polling/poll';
import { NetworkStatus } from '@platform/network/network-status';
import { Page } from '@platform/page/page';
import { PushNotifications } from '@platform/shell/push-notifications';
import { LocationPermissions } from '@session/location/location-permissions';
import { reaction } from 'mobx';
import { DriverShiftTracking } from './driver-shift-tracking';
import { LocationTracking } from './location-tracking';
import { TrackingRequests } from './tracking-requests';
import { TrackingSupport } from './tracking-support';

const DECISION_INTERVAL = 5 * 60_000;

/** Keeps a signed-in phone's tracking in step with its user's work, for as long as the app runs. */
export function* keepTracking(owner: Owner): Flow {
  const tracking = owner.use(LocationTracking);
  if (!tracking.isTrackable) return yield* tracking.endLeftoverTracking();

  const support = owner.use(TrackingSupport);
  const decideTask =
    owner.use(DriverShiftTracking).activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask;
  const requestTask = owner.use(TrackingRequests).handleLocationTrackingPushNotificationRequestTask;

  yield* tracking.setUpTask.perform();

  owner.onDestroy(
    reaction(
      () => JSON.stringify(support.diagnostic),
      () => support.sendDeviceDiagnosticTask.start(),
      { fireImmediately: true },
    ),
  );
  owner.onDestroy(
    owner.use(NetworkStatus).onNetworkChange((state) => {
      if (state !== 'ONLINE') return;

      decideTask.start();
      support.sendDeviceDiagnosticTask.start();
    }),
  );
  // Decides again when the user returns to the app. They may have changed a permission, or Android may have refused to start tracking
  // in the background.
  owner.onDestroy(
    reaction(
      () => owner.use(Page).isHidden,
      (isHidden) => {
        if (isHidden) return;

        owner.use(LocationPermissions).lookAgainTask.start();
        decideTask.start();
      },
    ),
  );

  yield* settled(decideTask.perform());
  owner.onDestroy(owner.use(PushNotifications).onLocationTrackingRequest(requestTask.start));

  // Polls while the phone is idle too, because a phone in a cab always is.
  yield* poll(owner, { every: DECISION_INTERVAL, isGated: false }, function* () {
    yield* settled(decideTask.perform());
  });
}
