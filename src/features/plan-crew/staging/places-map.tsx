import { boundsOf, type LatLng, latLngOf } from '@platform/maps/geometry';
import { MapMarker } from '@ui/maps/map-marker';
import { MapPin } from '@ui/maps/map-pin';
import { MapView } from '@ui/maps/map-view';
import { useState } from 'react';
import { parseCoordinates } from './coordinates-text';

const MARGIN_DEGREES = 0.003;

export interface MarkedPlace {
  title: string;
  letter: string;
  coordinates: string;
  isSelected?: boolean;
  onSelect?: () => void;
}

interface Props {
  label: string;
  places: readonly MarkedPlace[];
  /** Called when the user clicks on the map, or drags the selected marker. */
  onPlace: (place: LatLng) => void;
  isDisabled?: boolean;
}

/** Lettered markers. A click selects one, and only the selected one can be dragged. */
export function PlacesMap({ label, places, onPlace, isDisabled }: Props) {
  const markers = places.flatMap((place) => {
    const position = latLngOf(parseCoordinates(place.coordinates));
    return position ? { ...place, position } : [];
  });

  // Fits the map to the places only once, so that it does not jump after each move.
  const [bounds] = useState(() =>
    boundsOf(
      markers.map(({ position }) => position),
      MARGIN_DEGREES,
    ),
  );

  return (
    <MapView label={label} bounds={bounds} onClick={onPlace} className="h-72">
      {markers.map(({ title, letter, position, isSelected, onSelect }) => (
        <MapMarker
          key={title}
          title={title}
          position={position}
          zIndex={isSelected ? 1 : 0}
          onClick={onSelect}
          onDragEnd={isSelected && !isDisabled ? onPlace : undefined}
        >
          <MapPin className={isSelected ? undefined : 'text-ink-subtle'}>{letter}</MapPin>
        </MapMarker>
      ))}
    </MapView>
  );
}
