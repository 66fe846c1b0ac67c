import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { roundTo } from '@lib/numbers/arithmetic';
import { countOf } from '@lib/text/pluralize';
import { Native } from '@platform/shell/native';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card, CardBody } from '@ui/cards/card';
import { Icon } from '@ui/icons/icon';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LocationTracking } from '../tracking/location-tracking';
import { TRACKING_MAX_HOURS } from '../tracking/tracking-rules';
import { ActiveShiftQueryFailed } from './active-shift-query-failed';
import { TrackingStatusState } from './tracking-status-state';

const WHY_SHARE = 'Hey Brivo as a driver why should I share my location with Ovan?';

/**
 * Shows whether this phone reports positions. If not, it says why, and how to mend that. Shows nothing for a user who cannot be
 * tracked.
 */
export const LocationTrackingStatus = observer(function LocationTrackingStatus() {
  return useService(LocationTracking).isTrackable ? <StatusCard /> : null;
});

const StatusCard = observer(function StatusCard() {
  const status = useViewState(TrackingStatusState, {});
  const formatter = useService(DateTimeFormatter);
  const formatDateTime = useFormatDateTime();
  const [isShowingHelp, setIsShowingHelp] = useState(false);
  const { tracking, permissions, lastDeviceLocationEventAt: lastAt } = status;
  const continuousEndsAt = tracking.continuousLocationTrackingModeTurnsOffAt;

  return (
    <>
      <ActiveShiftQueryFailed />

      <Card
        title="GPS"
        actions={
          <Btn
            variant="ghost"
            size="sm"
            aria-expanded={isShowingHelp}
            onClick={() => setIsShowingHelp(!isShowingHelp)}
          >
            Help
          </Btn>
        }
      >
        <CardBody>
          <div data-tone={status.locationIconColor} className="flex items-center gap-3">
            <span className="grid size-10 shrink-0 place-items-center rounded-full bg-tone-soft text-tone-ink">
              <Icon name="location-arrow" />
            </span>
            <output>
              <span className="block font-medium">{status.summary}</span>
              {lastAt && <span className="text-ink-muted">Last position {formatter.fromNow(lastAt)}</span>}
            </output>
          </div>

          {permissions.permissionStatus !== 'Always' && (
            <Btn variant="primary" className="mt-3 w-full" onClick={status.grantAccessTask.start}>
              Grant Location Access
            </Btn>
          )}
        </CardBody>

        <CardBody>
          <Switch
            label="Continuous tracking"
            hint={
              continuousEndsAt
                ? `Turns off at ${formatDateTime(continuousEndsAt, 'LT')}.`
                : `Keeps the screen awake and reports even when you stand still, for up to ${TRACKING_MAX_HOURS} hours.`
            }
            warning={
              tracking.shouldTrackUser &&
              permissions.isGranted &&
              !status.isActivelyTrackingLocation &&
              !continuousEndsAt
                ? "Turn this on if your position isn't arriving."
                : null
            }
            value={tracking.isContinuousTrackingModeOn}
            onChange={status.setContinuousMode}
          />
        </CardBody>

        {isShowingHelp && <TrackingHelp status={status} />}
      </Card>
    </>
  );
});

const TrackingHelp = observer(function TrackingHelp({
  status: { support },
}: {
  status: TrackingStatusState;
}) {
  const { isManufacturerSamsung } = useService(Native);
  const fastMenu = useService(FastMenu);
  const minimumMinutes = useService(SessionUser).user?.minimumDriverTrackingMinutes;

  return (
    <CardBody>
      <p className="mb-3 text-ink-muted">
        Your location is shared by itself while you work. For that, allow it "Always", keep precise location
        on, and don't close the app: another one may be in front.
        {minimumMinutes
          ? ` Your minimum tracking time is ${countOf(roundTo(minimumMinutes / 60, 1), 'hour')}.`
          : null}
      </p>
      <BtnWell>
        <Btn onClick={support.openAppSettingsTask.start}>Open App Settings</Btn>
        {isManufacturerSamsung && (
          <Btn onClick={support.ignoreBatteryOptimizationsTask.start}>Ignore Battery Optimizations</Btn>
        )}
        <BtnLinkTo to="location-tracking-diagnosis">Diagnose</BtnLinkTo>
        {fastMenu.isAvailable && <Btn onClick={() => fastMenu.open(WHY_SHARE)}>Why Share My Location?</Btn>}
        <Btn onClick={support.shareLogs}>Share Logs</Btn>
      </BtnWell>
    </CardBody>
  );
});
