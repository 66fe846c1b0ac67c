import { decode } from '@googlemaps/polyline-codec';
import { sanitizeHtml } from '@lib/markup/sanitize';
import type { Bounds, LatLng } from '@platform/maps/geometry';

export interface RouteStep {
  path: LatLng[];
  /** HTML that is safe to show. */
  instructions: string;
}

export interface RouteLeg {
  meters: number | null;
  /** For a car. */
  seconds: number | null;
  secondsInTraffic: number | null;
  steps: RouteStep[];
}

export interface DrivingRoute {
  summary?: string;
  /** The route's line as Google encodes it. It identifies a route that was chosen and saved earlier. */
  overviewPolyline?: string;
  bounds: Bounds;
  path: LatLng[];
  legs: RouteLeg[];
}

/** A route in the format of Google's directions web service. */
export interface WireRoute {
  summary?: string;
  overview_polyline?: { points: string };
  bounds: { northeast: LatLng; southwest: LatLng };
  legs: {
    distance?: { value: number };
    duration?: { value: number };
    duration_in_traffic?: { value: number };
    steps: { polyline: { points: string }; html_instructions?: string }[];
  }[];
}

export function readDirections(routes: readonly WireRoute[]): DrivingRoute[] {
  return routes.map((route) => {
    const { northeast, southwest } = route.bounds;
    const legs = route.legs.map(readLeg);

    return {
      summary: route.summary,
      overviewPolyline: route.overview_polyline?.points,
      bounds: { north: northeast.lat, east: northeast.lng, south: southwest.lat, west: southwest.lng },
      path: legs.flatMap((leg) => leg.steps.flatMap((step) => step.path)),
      legs,
    };
  });
}

function readLeg(leg: WireRoute['legs'][number]): RouteLeg {
  return {
    meters: leg.distance?.value ?? null,
    seconds: leg.duration?.value ?? null,
    secondsInTraffic: leg.duration_in_traffic?.value ?? null,
    steps: leg.steps.map((step) => ({
      path: decode(step.polyline.points).map(([lat, lng]) => ({ lat, lng })),
      instructions: sanitizeHtml(step.html_instructions),
    })),
  };
}
