import { endpoint } from '@demo/engine/endpoint';
import { sortBy } from '@lib/lists/sort-by';
import { type LatLng, milesBetween } from '@platform/maps/geometry';
import type { GeocodeRequest } from '@platform/maps/maps';
import { findPlaces } from './find-places';

/** Geocoding for a client without a Google key. */
export const places = endpoint('GET', '/maps/places', ({ db, url }) => {
  const found = findPlaces(db, requestIn(url.searchParams));
  const near = pointIn(url.searchParams.get('near'));

  return Response.json({
    places: near ? sortBy(found, ({ location }) => milesBetween(near, location)) : found,
  });
});

function requestIn(query: URLSearchParams): GeocodeRequest {
  const placeId = query.get('place-id');
  if (placeId) return { placeId };

  const location = pointIn(query.get('location'));
  return location ? { location } : { address: query.get('address') ?? '' };
}

function pointIn(text: string | null): LatLng | null {
  const [lat, lng] = text?.split(',').map(Number) ?? [];

  return lat !== undefined && lng !== undefined ? { lat, lng } : null;
}
