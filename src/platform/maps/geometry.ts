export interface LatLng {
  lat: number;
  lng: number;
}

export interface Bounds {
  north: number;
  south: number;
  east: number;
  west: number;
}

/** The smallest box around the points, widened by `margin` degrees on each side. Null without points. */
export function boundsOf(points: readonly LatLng[], margin = 0): Bounds | null {
  if (points.length === 0) return null;

  return points.reduce(
    (box, { lat, lng }) => ({
      north: Math.max(box.north, lat + margin),
      south: Math.min(box.south, lat - margin),
      east: Math.max(box.east, lng + margin),
      west: Math.min(box.west, lng - margin),
    }),
    { north: -Infinity, south: Infinity, east: -Infinity, west: Infinity },
  );
}
