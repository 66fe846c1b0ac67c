/*
 * Fills in the position, place id, time zone, city and state of an address when its row is created
 * or the address changes. Both kinds of address share the same rules and differ in the prefix of
 * their field names.
 */
import type { Row } from '@demo/database/row';
import { resource, type Rules } from '@demo/engine/resource';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { STATE_ZONES } from '../locations/states';
import { findPlaces } from './find-places';
import { ADDRESS_PREFIXES, positionOf } from './saved-places';
import { placeInventedFor } from './street-grid';

export const geocodedAddresses = resource('has-addresses', geocodingOf(ADDRESS_PREFIXES['has-addresses']));

export const geocodedCompanyAddresses = resource(
  'has-company-addresses',
  geocodingOf(ADDRESS_PREFIXES['has-company-addresses']),
);

function geocodingOf(prefix: string): Rules {
  // The coordinates are watched too, because a moved pin needs a new name or a new position even
  // when the text stays the same.
  const watched = [prefix, `${prefix}-latitude`, `${prefix}-longitude`];

  return {
    onCreate: (row) => geocode(row, prefix),
    onUpdate(row, _context, previous) {
      if (watched.some((key) => key in previous)) geocode(row, prefix);
    },
  };
}

/** Names the position if the client asks to keep it. Otherwise sets the position from the typed address. */
function geocode(row: Row, prefix: string): void {
  const address = row.text(prefix);
  // Clearing the address leaves the earlier position and zone in place.
  if (!address) return;

  const kept = row.flag(`skip-${prefix}-geocoding`) ? positionOf(row, prefix) : null;
  const [found] = findPlaces(row.db, kept ? { location: kept } : { address }, row);
  // An address that nobody knows still gets a position. The typed text then serves as its
  // formatted address, without a place id.
  const place = found ?? { ...placeInventedFor(address), formattedAddress: address, placeId: null };
  const { lat, lng } = kept ?? place.location;
  // "8240 W Quarry Road, Chicago, IL 60450, USA" gives " Chicago", trimmed below, and "IL". A
  // state that is not in `STATE_ZONES` falls back to the platform's zone.
  const [, city, stateCode = ''] = /([^,]+), ([A-Z]{2})\b/.exec(place.formattedAddress) ?? [];
  const zone = new Map<string, string>(Object.entries(STATE_ZONES)).get(stateCode) ?? PLATFORM_ZONE;

  const values = {
    [`${prefix}-formatted`]: place.formattedAddress,
    [`${prefix}-latitude`]: String(lat),
    [`${prefix}-longitude`]: String(lng),
    [`${prefix}-place-id`]: place.placeId,
    [`${prefix}-time-zone-id`]: zone,
    // A company uses the time zone of its address.
    'default-time-zone-id': zone,
    [`${prefix}-city`]: city?.trim() ?? null,
    [`${prefix}-state-code`]: stateCode || null,
    [`${prefix}-locking-pending`]: false,
  };
  // Rows differ in the fields they have, so values without a matching field are left out.
  row.set(Object.fromEntries(Object.entries(values).filter(([key]) => row.has(key))));
}
