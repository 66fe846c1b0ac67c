import { useService } from '@core/services/use-service';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { DriverShiftTracking } from '../tracking/driver-shift-tracking';
import { LocationTracking } from '../tracking/location-tracking';
import { TrackingSupport } from '../tracking/tracking-support';

/** Lets the user decide whether to be tracked, if the server cannot say whether they are working. */
export const ActiveShiftQueryFailed = observer(function ActiveShiftQueryFailed() {
  const shifts = useService(DriverShiftTracking);
  const tracking = useService(LocationTracking);
  const support = useService(TrackingSupport);

  if (
    !shifts.activeShiftQueryFailed ||
    shifts.didDismissActiveShiftQueryFailedWarning ||
    tracking.isTracking
  ) {
    return null;
  }

  function turnOnBothTracking() {
    tracking.turnOnByRequestTask.start();
    support.logUserAction(
      'tracking_turned_on',
      'active-shift-query-failed',
      'Active Shift Query Failed/turnOnBothTracking',
    );
  }

  return (
    <AlertBox
      title="We couldn't check whether you are on a shift"
      actions={<Btn onClick={turnOnBothTracking}>Turn On Tracking</Btn>}
      onDismiss={shifts.dismissActiveShiftQueryFailedWarning}
    >
      If you are working now, turn tracking on.
    </AlertBox>
  );
});
