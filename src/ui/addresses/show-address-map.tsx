import { latLngOf, squareAround } from '@platform/maps/geometry';
import { MapView } from '@ui/maps/map-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { TooltipMarker } from '../maps/tooltip-marker';
import { readAddress } from './address-field';

interface ShowAddressMapProps {
  model: object;
  /** The prefix of its address fields. */
  addressProperty?: string;
  className?: string;
}

/** A record's address on a small map. Nothing while the address has no position. */
export const ShowAddressMap = observer(function ShowAddressMap(props: ShowAddressMapProps) {
  const { address, coordinates } = readAddress(props.model, props.addressProperty ?? 'address');
  const position = latLngOf(coordinates);
  if (!position) return null;

  return (
    <MapView label="Map" bounds={squareAround(position)} className={cn('h-56', props.className)}>
      <TooltipMarker position={position} title={address || 'Location'} />
    </MapView>
  );
});
