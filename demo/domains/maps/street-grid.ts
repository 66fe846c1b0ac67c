import { type LatLng, squareAround } from '@platform/maps/geometry';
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
    viewport: squareAround(location),
    postalCode,
  };
}

/** "120 quar" finds 120 W Quarry Road. */
export function placesMatching(text: string): Place[] {
  const [, digits, rest = ''] = /^\s*(\d*)(.*)$/s.exec(text) ?? [];
  const number = digits ? Number(digits) : DEFAULT_NUMBER;
  if (number > LAST_NUMBER) return [];

  return STREETS.map((_name, street) => placeAt(number, street)).filter((place) => hasWordsOf(place, rest));
}

/** Whether each word of the text begins a word of the place's address. */
export function hasWordsOf({ formattedAddress }: Place, text: string): boolean {
  const known = formattedAddress.toLowerCase().split(/\W+/);
  const words = text.toLowerCase().match(/[a-z\d]+/g) ?? [];

  return words.every((word) => known.some((candidate) => candidate.startsWith(word)));
}

/** Invents a place for an unknown address. The same text always gets the same place. */
export function placeInventedFor(text: string): Place {
  const hash = new TextEncoder().encode(text).reduce((sum, byte) => (sum * 31 + byte) % 1_000_003, 7);

  return placeAt(2000 + (hash % 25_000), hash % STREETS.length);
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
