import { expect, test } from 'vitest';
import { placeAlong } from './geometry';

const NORTH_THEN_EAST = [
  { lat: 0, lng: 0 },
  { lat: 0, lng: 0 },
  { lat: 1, lng: 0 },
  { lat: 1, lng: 1 },
];

test.each([
  ['the first half', NORTH_THEN_EAST, 0.25, { lat: 0.5, lng: 0 }, 0],
  ['the second half', NORTH_THEN_EAST, 0.75, { lat: 1, lng: 0.5 }, 90],
  ['the end', NORTH_THEN_EAST, 1, { lat: 1, lng: 1 }, 90],
  [
    'the far north',
    [
      { lat: 60, lng: 0 },
      { lat: 59, lng: -2 },
    ],
    0,
    { lat: 60, lng: 0 },
    -135,
  ],
])('a truck is found and heads the right way in %s of its route', (_part, path, share, position, heading) => {
  const place = placeAlong(path, share);

  expect(place?.position.lat).toBeCloseTo(position.lat, 2);
  expect(place?.position.lng).toBeCloseTo(position.lng, 2);
  expect(place?.heading).toBeCloseTo(heading, 0);
});

test('a route that leads nowhere has no direction', () => {
  expect([placeAlong([], 0.4), placeAlong(NORTH_THEN_EAST.slice(0, 2), 0.4)]).toEqual([null, null]);
});
