/*
 * Looks up places by id, by position or by address, depending on which key the request has. Each
 * way puts the saved places before those of the street grid, so a caller that takes the first
 * result prefers an address that is in use.
 */
import type { Row, Rows } from '@demo/database/row';
import { uniqBy } from '@lib/lists/uniq';
import type { GeocodeRequest, Place } from '@platform/maps/maps';
import { savedPlaces } from './saved-places';
import { hasWordsOf, placesMatching, placesNear, placesWithId } from './street-grid';

// About fifty metres.
const SAME_PLACE_DEGREES = 0.0005;
const MAX_MATCHES = 5;

/** The demo's geocoder. `except` is the row that asks, so that its own address is not found. */
export function findPlaces(db: Rows, request: GeocodeRequest, except?: Row): Place[] {
  const saved = savedPlaces(db, except);

  if ('placeId' in request) {
    return [...saved.filter(({ placeId }) => placeId === request.placeId), ...placesWithId(request.placeId)];
  }

  if ('location' in request) {
    const { lat, lng } = request.location;
    const isHere = ({ location }: Place) =>
      Math.hypot(location.lat - lat, location.lng - lng) < SAME_PLACE_DEGREES;
    return [...saved.filter(isHere), ...placesNear(request.location)];
  }

  // A blank address names no place, so it ends here and does not reach the word search.
  if (!request.address.trim()) return [];

  const matches = [
    ...saved.filter((place) => hasWordsOf(place, request.address)),
    ...placesMatching(request.address),
  ];
  // A saved place and a grid place with the same formatted address count as one. Duplicates go
  // before the cut, so they do not use up the five matches.
  return uniqBy(matches, 'formattedAddress').slice(0, MAX_MATCHES);
}
