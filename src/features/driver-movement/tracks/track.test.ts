import { addMinutes } from '@lib/dates/instant';
import { expect, test } from 'vitest';
import { proximityFragments } from './location-fragment';
import { getLocationValue, getMilesFromJobSiteAt, overlaps, readingAt } from './track';
import { JOB_SITE, segment, START, trackAlong } from './track.fixture';

const at = (minutes: number) => addMinutes(START, minutes);
const between = (start: number, end: number) => ({ startAt: at(start), endAt: at(end) });

test.each([
  ['a sample beyond 0.4 miles ends a stay', [{ 0: 0.5, 1: 0.3, 2: 0.39, 3: 0.41, 4: 0.2 }], 0, [2, 1]],
  ['11 minutes away is bridged for a drive of 20', [{ 0: 0, 5: 2, 11: 0 }], 20, [2]],
  ['12 minutes away is not', [{ 0: 0, 5: 2, 12: 0 }], 20, [1, 1]],
  ['a gap in the recording is never bridged', [{ 0: 0 }, { 1: 0 }], 20, [1, 1]],
] as const)('%s', (_title, fragments, drivingMinutes, sizes) => {
  const stays = proximityFragments(trackAlong(fragments), JOB_SITE, drivingMinutes);

  expect(stays.map(({ fragment }) => fragment.length)).toEqual(sizes);
});

test('a drive after a gap in the recording reads as driving', () => {
  const track = trackAlong(
    [
      { 0: 0, 10: 0 },
      { 20: 2, 30: 3 },
    ],
    [[segment(0, 10, 'JobSite')], [segment(20, 30, 'driving')]],
  );

  expect(readingAt(track, at(25))).toMatchObject({ miles: 2.5, stretch: { is_driving: true } });
  expect(readingAt(track, at(15))).toEqual({ miles: 1, stretch: undefined });
  expect(readingAt(track, at(31))).toBeUndefined();
});

test('a range has the samples at both its ends, and a time outside the track still has a distance', () => {
  const track = trackAlong([{ 0: 1, 10: 2, 11: 6 }]);

  expect(getLocationValue(track, between(0, 10)).values.map(({ miles }) => miles)).toEqual([1, 2]);
  expect(getMilesFromJobSiteAt(track, at(-30))).toBe(1.5);
});

test('times that only touch do not overlap', () => {
  const stay = between(0, 60);
  const times = [between(60, 120), between(59, 120), between(0, 60), between(-10, 70)];

  expect(times.map((time) => overlaps(stay, time))).toEqual([false, true, true, true]);
});
