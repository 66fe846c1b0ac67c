import { endpoint } from '@demo/engine/endpoint';
import type { GeocodeRequest } from '@platform/maps/maps';
import { findPlaces } from './find-places';

/** Geocoding for a client without a Google key. */
export const places = endpoint('GET', '/maps/places', ({ db, url }) =>
  Response.json({ places: findPlaces(db, requestIn(url.searchParams)) }),
);

function requestIn(query: URLSearchParams): GeocodeRequest {
  const placeId = query.get('place-id');
  if (placeId) return { placeId };

  const [lat, lng] = query.get('location')?.split(',').map(Number) ?? [];
  if (lat !== undefined && lng !== undefined) return { location: { lat, lng } };

  return { address: query.get('address') ?? '' };
}
