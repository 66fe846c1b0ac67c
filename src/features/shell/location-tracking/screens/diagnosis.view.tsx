import { routeView } from '@core/router/route-view';
import { yesNo } from '@lib/labels/value-labels';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { DeviceDiagnostics } from '../status/device-diagnostics';
import { TransmissionIndicator } from '../status/transmission-indicator';
import { LocationTracking } from '../tracking/location-tracking';
import { DiagnosisRoute } from './diagnosis.route';

export const DiagnosisView = routeView(DiagnosisRoute, ({ route, modelTask }) => {
  const { isTrackable, isTracking } = route.use(LocationTracking);

  return (
    <PageLayout title="Location Tracking Diagnosis" icon="location-arrow" width="narrow">
      <Loaded from={modelTask}>
        {({ userId, today, driverDayId, isDriver, isDriverOnActiveShift }) => (
          <>
            <Card title="Right Now" actions={<TransmissionIndicator userId={userId} />}>
              <CardRow label="You are a driver">{yesNo(isDriver)}</CardRow>
              <CardRow label="On an active shift">{yesNo(isDriverOnActiveShift)}</CardRow>
              {driverDayId !== undefined && (
                <CardRow label="Today's driver day" valueIfBlank="None">
                  {driverDayId && (
                    <TextLink to="now" query={{ 'start-on': today }}>
                      Open your day
                    </TextLink>
                  )}
                </CardRow>
              )}
              <CardRow label="This device can be tracked">{yesNo(isTrackable)}</CardRow>
              <CardRow label="This device is tracking">{yesNo(isTracking)}</CardRow>
            </Card>

            <DeviceDiagnostics userId={userId} />
          </>
        )}
      </Loaded>
    </PageLayout>
  );
});
