import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { DeviceDiagnostics } from '@features/shell/location-tracking/status/device-diagnostics';
import { LocationTrackingStatus } from '@features/shell/location-tracking/status/location-tracking-status';
import { TransmissionIndicator } from '@features/shell/location-tracking/status/transmission-indicator';
import { deviceDescription, yesNo } from '@lib/labels/value-labels';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { UserRoute } from '@session/perspectives/user-route';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';
import { TrackingRequestBtn } from '../tracking-request-btn';
import { UserPage } from '../user-page';
import { WorkStatus } from '../work-status';

export const DeviceAndLocationView = observer(function DeviceAndLocationView() {
  const { userId, isAdmin } = useService(SessionUser);
  const isOwn = useRoute(UserRoute).id === userId;
  const { fromNow } = useService(DateTimeFormatter);

  return (
    <UserPage
      title="Device and Location"
      icon="mobile"
      actions={
        // Only administrators may enter the location of somebody else.
        (isAdmin || isOwn) && (
          <BtnLinkTo to="browse.users.show.submit-location" icon="location-arrow">
            Submit Location
          </BtnLinkTo>
        )
      }
    >
      {(user) => (
        <>
          {user.id === userId && <LocationTrackingStatus />}

          <Card title="Location" actions={<TransmissionIndicator userId={user.id} />}>
            <CardRow label="Last position" valueIfBlank="None yet">
              {fromNow(user.lastDeviceLocationEventAt)}
            </CardRow>
            <CardRow label="On a shift now">{yesNo(user.meta.is_driver_on_active_shift)}</CardRow>
            <CardRow label="Last device">{deviceDescription(user.lastDeviceInfo)}</CardRow>
            <CardRow label="App version">{user.lastNativeAppVersion}</CardRow>
            {user.id !== userId && user.lastNativeAppVersion && (
              <CardRow label="Tracking">
                <TrackingRequestBtn userId={user.id} />
              </CardRow>
            )}
          </Card>

          <WorkStatus userId={user.id} />
          <DeviceDiagnostics userId={user.id} />
        </>
      )}
    </UserPage>
  );
});
