import type { LatLng } from '@platform/maps/geometry';

export interface Waypoint {
  location: Partial<LatLng> | null;
  /** The driver stops here. Any other waypoint only tells which way to go. */
  stopover?: boolean;
}

export interface RouteRequest {
  origin: LatLng;
  destination: LatLng;
  waypoints?: readonly Waypoint[];
  optimizeWaypoints?: boolean;
  alternatives?: boolean;
}

/** Builds the parameters for Google's directions web service. */
export function routeQuery(request: RouteRequest): URLSearchParams {
  const waypoints = waypointText(request);

  return new URLSearchParams({
    origin: pointText(request.origin),
    destination: pointText(request.destination),
    mode: 'DRIVING',
    ...(waypoints && { waypoints }),
    ...(request.alternatives && { alternatives: 'true' }),
  });
}

function waypointText({ waypoints = [], optimizeWaypoints }: RouteRequest): string {
  const points = waypoints.flatMap(({ location, stopover }) => {
    const { lat, lng } = location ?? {};
    if (lat == null || lng == null) return [];

    return `${stopover ? '' : 'via:'}${pointText({ lat, lng })}`;
  });

  return (optimizeWaypoints && points.length > 0 ? ['optimize:true', ...points] : points).join('|');
}

function pointText({ lat, lng }: LatLng): string {
  return `${lat},${lng}`;
}
