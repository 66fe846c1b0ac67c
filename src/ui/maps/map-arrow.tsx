import { type LatLng, placeAlong } from '@platform/maps/geometry';
import { useMemo } from 'react';
import { MapMarker } from './map-marker';

interface MapArrowProps {
  /** The path of the line. */
  path: readonly LatLng[];
  /** How far along the line the arrow stands, from 0 to 1. */
  at?: number;
  /** Where the line leads, such as "To Elm Street". */
  title: string;
  color?: string;
}

/** An arrow on a line that shows the direction of travel. */
export function MapArrow({ path, at = 0.4, title, color = '#3b7a57' }: MapArrowProps) {
  const place = useMemo(() => placeAlong(path, at), [path, at]);
  if (!place) return null;

  return (
    <MapMarker position={place.position} title={title}>
      <svg
        viewBox="-0.5 -1 1 2"
        aria-hidden
        className="h-7.5 w-4 translate-y-1/2 opacity-90"
        style={{ rotate: `${place.heading}deg`, fill: color }}
      >
        <path d="M0 -1 -.5 1 0 0 .5 1Z" />
      </svg>
    </MapMarker>
  );
}
