/*
 * Checks the length of the longest chain of requests against small timetables written by hand. A
 * request that starts at the very moment another ends counts as having waited for it.
 */
import { expect, test } from 'vitest';
import { requestsInARow } from './requests-in-a-row';

/**
 * Lists are told apart by path and parameter names, not by values, so every offset belongs to the
 * same list.
 */
const plans = (offset: number) => `plans?filter[day]=1&page[offset]=${offset}`;

// In the third case the requests at 1–3, 1–2 and 2–4 overlap and merge into one stretch of 1–4,
// which follows 0–1 and makes 2.
test.each<[string, number, [path: string, startedAt: number, endedAt: number][]]>([
  ['nothing', 0, []],
  [
    'pages that wait for one another',
    3,
    [
      [plans(0), 0, 1],
      [plans(1), 1, 2],
      [plans(2), 2, 3],
    ],
  ],
  [
    'pages of which the next is under way',
    2,
    [
      [plans(0), 0, 1],
      [plans(1), 1, 3],
      [plans(2), 1, 2],
      [plans(3), 2, 4],
    ],
  ],
  [
    'other lists meanwhile',
    1,
    [
      [plans(0), 0, 2],
      ['sites', 0, 1],
      ['crews', 0, 3],
    ],
  ],
  [
    'a list that waits for another',
    2,
    [
      [plans(0), 0, 2],
      ['sites', 2, 3],
    ],
  ],
  [
    'records one by one',
    2,
    [
      ['plans/1', 0, 1],
      ['plans/2', 1, 2],
    ],
  ],
])('%s: %i in a row', (_, count, requests) => {
  const exchanges = requests.map(([path, startedAt, endedAt]) => ({
    url: `https://server.test/v1/${path}`,
    startedAt,
    endedAt,
  }));

  expect(requestsInARow(exchanges)).toBe(count);
});
