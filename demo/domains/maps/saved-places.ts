import type { Row, Rows } from '@demo/database/row';
import { uniqBy } from '@lib/lists/uniq';
import { latLngOf, squareAround } from '@platform/maps/geometry';
import type { Place } from '@platform/maps/maps';

/** The abstract types that carry an address, each with the prefix of its fields. */
export const ADDRESS_PREFIXES = { 'has-addresses': 'address', 'has-company-addresses': 'company-address' };

/** The addresses of the company's sites and offices, so that a search finds what the screens show. */
export function savedPlaces(db: Rows, except?: Row): Place[] {
  const places = Object.entries(ADDRESS_PREFIXES).flatMap(([type, prefix]) =>
    db.all(type).flatMap((row) => (row === except ? [] : (placeOf(row, prefix) ?? []))),
  );

  return uniqBy(places, 'formattedAddress');
}

export function positionOf(row: Row, prefix: string) {
  return latLngOf({ latitude: row.text(`${prefix}-latitude`), longitude: row.text(`${prefix}-longitude`) });
}

function placeOf(row: Row, prefix: string): Place | null {
  const location = positionOf(row, prefix);
  const formattedAddress = row.text(`${prefix}-formatted`) || row.text(prefix);
  if (!location || !formattedAddress) return null;

  return {
    placeId: `saved-${row.handle}`,
    formattedAddress,
    location,
    viewport: squareAround(location),
    postalCode: null,
  };
}
