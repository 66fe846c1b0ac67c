import { formatLatency, latencyOf, type LocationEstimate } from '@features/hauling/maps/position-latency';
import type { Maybe } from '@lib/values/presence';
import { trackingColorOf } from '@records/user-locations/last-known';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

interface Props {
  userLocationEstimate: LocationEstimate;
  driverName: Maybe<string>;
  selectedDriverLocationEstimate?: Maybe<LocationEstimate>;
  selectSelectedDriverId?: (driverId: Maybe<string>) => void;
}

/** A driver in the list beside a map. It shows how old the driver's position is. */
export const LocationEstimateOption = observer(function LocationEstimateOption(props: Props) {
  const { userLocationEstimate: estimate } = props;
  const isSelected = estimate === props.selectedDriverLocationEstimate;
  const latency = latencyOf(estimate, null);

  return (
    <ListItem
      title={props.driverName ?? 'Driver'}
      subtitle={isSelected ? 'Shown on the map' : undefined}
      tone={isSelected ? 'blue' : undefined}
      aside={<Badge tone={trackingColorOf(latency)}>{formatLatency(latency)}</Badge>}
      onClick={() => props.selectSelectedDriverId?.(estimate.userId)}
    />
  );
});
