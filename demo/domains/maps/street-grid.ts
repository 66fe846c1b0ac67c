import { boundsOf, type LatLng } from '@platform/maps/geometry';
import type { Place } from '@platform/maps/maps';

// A made-up town on Chicago's grid: every street runs east and west, with 800 house numbers to the mile.
const ZERO_LONGITUDE = -87.6278;
const NUMBERS_PER_DEGREE = 41_200;
const LAST_NUMBER = 60_000;
const SOUTHERNMOST_LATITUDE = 41.4;
const STREET_SPACING = 0.04;
const DEFAULT_NUMBER = 4200;

/** From south to north. */
const STREETS = [
  'Limestone Road',
  'Prairie Avenue',
  'Canal Street',
  'Foundry Road',
  'Harvest Lane',
  'Quarry Road',
  'Millbrook Drive',
  'Junction Avenue',
  'Orchard Street',
  'Granite Parkway',
  'Depot Street',
  'Union Avenue',
  'Main Street',
  'Lakeview Boulevard',
  'Maple Avenue',
  'Commerce Drive',
  'Ridge Road',
  'Willow Lane',
  'Airport Road',
  'Meadow Drive',
  'Summit Avenue',
  'County Line Road',
];

function placeAt(number: number, street: number): Place {
  const postalCode = String(60_400 + street * 10 + Math.floor(number / 10_000));
  const location = {
    lat: Number((SOUTHERNMOST_LATITUDE + street * STREET_SPACING).toFixed(6)),
    lng: Number((ZERO_LONGITUDE - number / NUMBERS_PER_DEGREE).toFixed(6)),
  };

  return {
    placeId: `grid-${number}-${street}`,
    formattedAddress: `${number} W ${STREETS[street]}, Chicago, IL ${postalCode}, USA`,
    location,
    viewport: boundsOf([location], 0.002) as Place['viewport'],
    postalCode,
  };
}

/** "120 quar" finds 120 W Quarry Road. */
export function placesMatching(text: string): Place[] {
  const [, digits, rest = ''] = /^\s*(\d*)(.*)$/s.exec(text) ?? [];
  const words = rest.toLowerCase().match(/[a-z\d]+/g) ?? [];
  const number = digits ? Number(digits) : DEFAULT_NUMBER;
  if (!text.trim() || number > LAST_NUMBER) return [];

  return STREETS.map((_name, street) => placeAt(number, street))
    .filter(({ formattedAddress }) => {
      const known = formattedAddress.toLowerCase().split(/\W+/);
      return words.every((word) => known.some((candidate) => candidate.startsWith(word)));
    })
    .slice(0, 5);
}

export function placesNear({ lat, lng }: LatLng): Place[] {
  const street = Math.round((lat - SOUTHERNMOST_LATITUDE) / STREET_SPACING);
  return existing(Math.round((ZERO_LONGITUDE - lng) * NUMBERS_PER_DEGREE), street);
}

export function placesWithId(placeId: string): Place[] {
  const [, number, street] = /^grid-(\d+)-(\d+)$/.exec(placeId) ?? [];
  return existing(Number(number), Number(street));
}

function existing(number: number, street: number): Place[] {
  return STREETS[street] && number >= 0 && number <= LAST_NUMBER ? [placeAt(number, street)] : [];
}
