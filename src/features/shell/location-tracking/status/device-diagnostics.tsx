import { useApp } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { yesNo } from '@lib/labels/value-labels';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { Device } from '@platform/shell/device';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const READINGS = {
  isTracking: 'Tracking',
  stopOnTerminate: 'Stops when the app is closed',
  permissionStatus: 'Location permission',
  locationAccuracyAuthorizationStatus: 'Accuracy',
  areLocationServicesEnabled: 'Location services on',
  isGPSLocationProviderEnabled: 'GPS on',
  isNetworkLocationProviderEnabled: 'Network location on',
  isIgnoringBatteryOptimizations: 'Ignores battery optimizations',
  isInPowerSaverMode: 'Power saver on',
  isNotTrackingBecauseOfStationaryMode: 'Paused while standing still',
};

/** The last report of one of a user's phones: this phone, or else the one used last. */
export const DeviceDiagnostics = observer(function DeviceDiagnostics({ userId }: { userId: string }) {
  const app = useApp();
  const [chosenId, setChosenId] = useState<string>();

  const devices = useComputedTask(userId, function* (user) {
    const phones = phonesInUse(
      yield* app.use(QueryAll).perform('device', { filter: { user }, include: 'user' }),
    );
    return phones.length > 0 ? phones : null;
  });

  const selected =
    devices.value?.find(({ id }) => id === chosenId) ??
    devices.value?.find(({ identifier }) => identifier === app.use(Device).id) ??
    devices.value?.[0];

  return (
    <Card title="Device Diagnostics">
      <Loaded
        from={devices}
        empty={{
          icon: 'mobile',
          title: 'No phones yet',
          description: 'Phones that sign in to the app show here.',
        }}
      >
        {(phones) => (
          <CardBody>
            <Select
              label="Device"
              value={selected?.id}
              onChange={setChosenId}
              options={phones.map(({ id, lastDeviceInfo, lastNativeAppVersion, lastActiveAt }) => ({
                value: id,
                label: joinPresent([lastDeviceInfo?.manufacturer, lastDeviceInfo?.model], ' '),
                description: `Build ${lastNativeAppVersion ?? 'unknown'}, active ${app.use(DateTimeFormatter).fromNow(lastActiveAt)}`,
              }))}
            />
          </CardBody>
        )}
      </Loaded>

      {selected?.identifier && <LastDiagnostic key={selected.id} identifier={selected.identifier} />}
    </Card>
  );
});

const LastDiagnostic = observer(function LastDiagnostic({ identifier }: { identifier: string }) {
  const app = useApp();

  const diagnostic = useComputedTask(identifier, function* () {
    const filter = { 'device-identifier': identifier };
    const query = { sort: '-created-at', filter, include: 'device', page: { limit: 1 } };
    return (yield* app.use(Store).query('device-diagnostic', query))[0];
  });

  return (
    <Loaded
      from={diagnostic}
      empty={{
        icon: 'exclamation-triangle',
        title: 'No diagnostic info was found. Please update the app on this device',
      }}
    >
      {({ createdAt, payload }) => (
        <>
          <CardRow label="Reported">{app.use(DateTimeFormatter).fromNow(createdAt)}</CardRow>
          <DiagnosticRows payload={payload} />
        </>
      )}
    </Loaded>
  );
});

export function DiagnosticRows({ payload }: Pick<RecordOf<'device-diagnostic'>, 'payload'>) {
  return Object.entries(READINGS).map(([key, label]) => (
    <CardRow key={key} label={label}>
      {readingText(payload?.[key])}
    </CardRow>
  ));
}

/** The most recent first. A reinstalled phone counts once. */
function phonesInUse(devices: readonly RecordOf<'device'>[]): RecordOf<'device'>[] {
  const latestFirst = devices.toSorted((a, b) => Number(b.lastActiveAt ?? 0) - Number(a.lastActiveAt ?? 0));

  return uniqBy(latestFirst, 'uniquenessKey').filter(
    (device) => device.lastDeviceInfo && !device.isRelativelyInactive,
  );
}

function readingText(value: unknown): string | null {
  if (typeof value === 'boolean') return yesNo(value);

  return typeof value === 'string' ? value : null;
}
