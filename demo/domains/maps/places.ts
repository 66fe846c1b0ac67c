import { endpoint } from '@demo/engine/endpoint';
import { placesMatching, placesNear, placesWithId } from './street-grid';

/** Geocoding for a client without a Google key. */
export const places = endpoint('GET', '/maps/places', ({ url }) =>
  Response.json({ places: find(url.searchParams) }),
);

function find(query: URLSearchParams) {
  const placeId = query.get('place-id');
  if (placeId) return placesWithId(placeId);

  const [lat, lng] = query.get('location')?.split(',').map(Number) ?? [];
  if (lat !== undefined && lng !== undefined) return placesNear({ lat, lng });

  return placesMatching(query.get('address') ?? '');
}
