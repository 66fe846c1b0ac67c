import { useService } from '@core/services/use-service';
import { Server } from '@data/server/server';
import { initials } from '@lib/text/initials';
import type { Maybe } from '@lib/values/presence';
import { latLngOf } from '@platform/maps/geometry';
import { trackingColorOf } from '@records/user-locations/last-known';
import { Icon } from '@ui/icons/icon';
import { LabelPin } from '@ui/maps/label-pin';
import { MapMarker, type MapMarkerProps } from '@ui/maps/map-marker';
import { useRepeater } from '@ui/motion/use-repeater';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { formatLatency, latencyOf, type LocationEstimate } from './position-latency';

interface DriverMarkerProps extends Pick<MapMarkerProps, 'isAnimated' | 'afterStopAnimation'> {
  userLocationEstimate: LocationEstimate;
  driverName: Maybe<string>;
  /** Whether the map shows the present, so that the position's age keeps growing. */
  isLive?: boolean;
  /** The selected driver. All others are faded. */
  selectedDriverId?: Maybe<string>;
  onSelectDriver?: (driverId: string) => void;
}

const LATENCY_TICK_MS = 2000;

/** A driver at their last known position, with its age. */
export const DriverMarker = observer(function DriverMarker(props: DriverMarkerProps) {
  const { userLocationEstimate: estimate, driverName, isLive, selectedDriverId, onSelectDriver } = props;
  const server = useService(Server);
  const [tickedAt, setTickedAt] = useState<Date | null>(null);
  useRepeater(() => isLive && setTickedAt(server.now()), LATENCY_TICK_MS);

  const position = latLngOf({ latitude: estimate.lastKnownLatitude, longitude: estimate.lastKnownLongitude });
  if (!position) return null;

  const { userId } = estimate;
  const isSelected = !selectedDriverId || selectedDriverId === userId;
  const latency = latencyOf(estimate, isLive ? tickedAt : null);

  return (
    <MapMarker
      position={position}
      title={driverName ?? 'Driver'}
      zIndex={isSelected ? 2 : 1}
      isAnimated={props.isAnimated ?? isLive}
      afterStopAnimation={props.afterStopAnimation}
      onClick={onSelectDriver && userId ? () => onSelectDriver(userId) : undefined}
    >
      <LabelPin tone={trackingColorOf(latency)} className={isSelected ? undefined : 'opacity-40'}>
        <Icon name="truck" size="sm" />
        {initials(driverName)}
        <span className="font-normal">{formatLatency(latency)}</span>
      </LabelPin>
    </MapMarker>
  );
});
