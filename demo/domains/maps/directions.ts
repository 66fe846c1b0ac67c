/*
 * Answers a directions request in the form of Google's response without calling it. The query's
 * points become stops, the stops become one or two ways, and each way becomes a route with a leg
 * between every two stopovers. Distances are straight lines made longer by a fixed factor, and
 * durations follow from one fixed speed.
 */
import type { WireRoute } from '@data/directions/read-directions';
import { endpoint } from '@demo/engine/endpoint';
import { encode } from '@googlemaps/polyline-codec';
import { haversineDistance } from '@lib/units/distance';
import { boundsOf, type LatLng, latLngOf } from '@platform/maps/geometry';

// Roads are about a quarter longer than the straight line that is drawn for them.
const DETOUR = 1.25;
/**
 * About 58 km/h.
 */
const METERS_PER_SECOND = 16;
const ROADS = ['State Highway', 'County Roads'];

/**
 * A point that is passed through bends the line but does not end a leg.
 */
type Stop = LatLng & { isPassedThrough: boolean };

/** Stands in for the server's proxy of Google's directions: straight lines through the points, in their order. */
export const directions = endpoint('GET', '/google/maps/directions', ({ url }) => {
  const query = url.searchParams;
  // `optimize:true` is an option that travels in the list of waypoints, so it is removed before
  // the rest are read as points.
  const waypoints =
    query
      .get('waypoints')
      ?.split('|')
      .filter((text) => text !== 'optimize:true') ?? [];
  const texts = [query.get('origin') ?? '', ...waypoints, query.get('destination') ?? ''];

  const stops = texts.flatMap((text) => stopAt(text) ?? []);
  // `flatMap` drops each text that is not a point, so a shorter list means that at least one could
  // not be read. The whole request then finds nothing, instead of a route that leaves out a stop.
  if (stops.length < texts.length) return Response.json({ status: 'NOT_FOUND', routes: [] });

  const ways = query.has('alternatives') ? [stops, roundTheCorner(stops)] : [stops];
  const routes = ways.flatMap((way, index) => routeThrough(way, ROADS[index]) ?? []);

  return Response.json({ status: 'OK', routes });
});

function routeThrough(stops: Stop[], summary: string | undefined): WireRoute | null {
  const box = boundsOf(stops);

  return (
    box && {
      summary,
      overview_polyline: { points: encode(stops) },
      bounds: { northeast: { lat: box.north, lng: box.east }, southwest: { lat: box.south, lng: box.west } },
      legs: pathsBetweenStopovers(stops).map(legAlong),
    }
  );
}

/** The alternative: first east or west, and then north or south. */
function roundTheCorner([origin, next, ...rest]: Stop[]): Stop[] {
  // From (41, -88) to (42, -87) the corner is (41, -87). It is passed through, so the number of
  // legs stays the same, and the stops after `next` are untouched.
  return origin && next
    ? [origin, { lat: origin.lat, lng: next.lng, isPassedThrough: true }, next, ...rest]
    : [];
}

function stopAt(text: string): Stop | null {
  const [latitude, longitude] = text.replace('via:', '').split(',');
  const point = latLngOf({ latitude, longitude });

  return point && { ...point, isPassedThrough: text.startsWith('via:') };
}

function pathsBetweenStopovers(stops: Stop[]): LatLng[][] {
  const stopovers = stops.flatMap((stop, index) => (stop.isPassedThrough ? [] : index));

  // For A, a passed point B, C and D the stopovers are 0, 2 and 3, which gives the paths A-B-C and
  // C-D. `slice(1)` shifts the list by one, so `stopovers[leg]` is the stopover before `end`.
  return stopovers.slice(1).map((end, leg) => stops.slice(stopovers[leg], end + 1));
}

function legAlong(path: LatLng[]): WireRoute['legs'][number] {
  // The last point is measured to itself and adds 0.
  const kilometers = path.reduce((total, from, index) => {
    const to = path[index + 1] ?? from;
    return total + haversineDistance([from.lng, from.lat], [to.lng, to.lat], 'km');
  }, 0);
  // A straight 10 km becomes 12,500 m, and at 16 m/s that takes 781 seconds.
  const meters = Math.round(kilometers * 1000 * DETOUR);

  return {
    distance: { value: meters },
    duration: { value: Math.round(meters / METERS_PER_SECOND) },
    steps: [
      {
        polyline: { points: encode(path) },
        html_instructions: 'Drive to the <b>next stop</b>',
      },
    ],
  };
}
