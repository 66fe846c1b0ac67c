import { latLngOf, squareAround } from '@platform/maps/geometry';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import { TooltipMarker } from '../maps/tooltip-marker';
import { readAddress } from './address-field';

interface ShowAddressMapProps {
  model: object;
  /** The prefix of the record's address fields. */
  addressProperty?: string;
}

/** Shows a record's address on a small map. Without a position, it shows nothing. */
export const ShowAddressMap = observer(function ShowAddressMap(props: ShowAddressMapProps) {
  const { address, coordinates } = readAddress(props.model, props.addressProperty ?? 'address');
  const position = latLngOf(coordinates);
  if (!position) return null;

  return (
    <MapView label="Map" bounds={squareAround(position)} className="h-56">
      <TooltipMarker position={position} title={address || 'Location'} />
    </MapView>
  );
});
