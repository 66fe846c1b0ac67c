import type { RecordOf } from '@core/store/record-types';
import { rigHomeAddress } from '@lib/hauling/rig-home-address';
import { groupToMap } from '@lib/lists/group-by';
import { boundsOf } from '@platform/maps/geometry';
import { LabelPin } from '@ui/maps/label-pin';
import { MapView } from '@ui/maps/map-view';
import { TooltipMarker } from '@ui/maps/tooltip-marker';
import { observer } from 'mobx-react-lite';

type Trailer = RecordOf<'trailer'>;

/** Without this margin, a single yard would fill the map. */
const MARGIN_DEGREES = 0.01;

/** Returns where a trailer is parked. If it has no address of its own, this is its tractor's, or else its trucker's. */
export function parkingLocationOf(trailer: Trailer) {
  const home = rigHomeAddress({ trailer, tractor: trailer.tractor });

  return (
    home && {
      position: { lat: home.addressLatitude, lng: home.addressLongitude },
      address: home.addressFormatted,
    }
  );
}

/** Marks the yards where trailers are parked. With `selected`, the map zooms in on that trailer. */
export const ParkingMap = observer(function ParkingMap({
  trailers,
  selected,
}: {
  trailers: readonly Trailer[];
  selected?: Trailer;
}) {
  const parked = trailers.flatMap((trailer) => {
    const location = parkingLocationOf(trailer);

    return location ? [{ trailer, ...location }] : [];
  });
  const yards = groupToMap(parked, ({ position }) => `${position.lat},${position.lng}`);
  const chosen = parked.filter(({ trailer }) => trailer === selected);

  return (
    <MapView
      label="Parking map"
      bounds={boundsOf(
        (chosen.length > 0 ? chosen : parked).map(({ position }) => position),
        MARGIN_DEGREES,
      )}
    >
      {[...yards].map(([key, yard]) => (
        <TooltipMarker
          key={key}
          position={yard[0].position}
          title={yard[0].address ?? 'Parking'}
          details={yard.map(({ trailer }) => trailer.number).join(', ')}
        >
          <LabelPin>{yard.length === 1 ? yard[0].trailer.number : `${yard.length} trailers`}</LabelPin>
        </TooltipMarker>
      ))}
    </MapView>
  );
});
