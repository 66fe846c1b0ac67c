import { inZone, wholeMinutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { toNumber } from '@lib/numbers/parse-number';
import { mean } from '@lib/numbers/statistics';
import { type LatLng, latLngOf } from '@platform/maps/geometry';
import { coerceDate } from '@records/plans/movements/coerce-date';
import type {
  MovementSegment,
  PositionRow,
} from '@records/plans/movements/job-production-plan-driver-movement';

/** The column of the server's rows that has the distance from the job site. */
const MILES_INDEX = 3;

export interface TimeRange {
  startAt: Date;
  endAt: Date;
}

/** A truck's position at one time, with its distance from the job site. */
export interface Sample extends LatLng {
  at: Date;
  miles: number;
}

/** A stop or a drive, as the server has recognised it. */
export interface Stretch extends MovementSegment, TimeRange {}

/** A truck's recorded positions, stops and drives. */
export interface Track {
  samples: readonly Sample[];
  /** The samples, split wherever positions are missing. */
  fragments: readonly (readonly Sample[])[];
  stretches: readonly Stretch[];
}

/** The recorded values that a shift's movement and a driver day's movement have in common. */
export interface Recorded {
  relativeLocationAttributes: readonly string[];
  relativeLocationFragmentValues: readonly (readonly PositionRow[])[];
  segmentMovementFragments: readonly { segments: readonly MovementSegment[] }[];
}

/** Reads the server's values. A row without a time or a position is left out. */
export function trackOf(movement: Recorded): Track {
  const column = (row: PositionRow, name: string) => row[movement.relativeLocationAttributes.indexOf(name)];

  function sampleOf(row: PositionRow): Sample | [] {
    const place = latLngOf({ latitude: column(row, 'latitude'), longitude: column(row, 'longitude') });
    const at = place && coerceDate(column(row, 'at'));

    return place && at ? { ...place, at, miles: toNumber(row[MILES_INDEX]) ?? 0 } : [];
  }

  const fragments = movement.relativeLocationFragmentValues
    .map((rows) => rows.flatMap(sampleOf))
    .filter((fragment) => fragment.length > 0);

  return {
    fragments,
    samples: fragments.flat(),
    stretches: movement.segmentMovementFragments.flatMap(({ segments }) => segments.map(stretchOf)),
  };
}

export function stretchOf(segment: MovementSegment): Stretch {
  return { ...segment, startAt: utcDate(segment.start_at), endAt: utcDate(segment.end_at) };
}

/** Reads a time that the server sent. A report has tens of thousands of them, so this is quicker than the usual function. */
function utcDate(text: string): Date {
  const isUsual = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(text);

  return isUsual ? new Date(`${text.replace(' ', 'T')}Z`) : inZone(text, 'utc').toJSDate();
}

export const minutesOf = ({ startAt, endAt }: TimeRange) => wholeMinutesBetween(startAt, endAt);

/** Whether a time lies in the range. The start and the end count. */
export const encloses = ({ startAt, endAt }: TimeRange, at: Date) => startAt <= at && at <= endAt;

/** Whether two ranges overlap. If one only starts where the other ends, they do not. */
export function overlaps(stretch: TimeRange, other: TimeRange): boolean {
  const covers = stretch.startAt <= other.startAt && stretch.endAt >= other.endAt;

  return covers || (stretch.startAt < other.endAt && other.startAt < stretch.endAt);
}

/** Returns the samples in a range of time, and the first and the last of them. */
export function getLocationValue({ samples }: Track, range: TimeRange) {
  const values = samples.filter(({ at }) => encloses(range, at));

  return { start: values[0], end: values.at(-1), values };
}

/** Returns the truck's distance at a time, and whether it was driving then. Returns undefined outside the track. */
export function readingAt({ samples, stretches }: Track, at: Date) {
  const index = samples.findIndex((sample, position) => {
    const next = samples[position + 1];
    return next && encloses({ startAt: sample.at, endAt: next.at }, at);
  });
  const [before, after] = [samples[index], samples[index + 1]];
  if (!before || !after) return undefined;

  const share = (Number(at) - Number(before.at)) / (Number(after.at) - Number(before.at) || 1);

  return {
    miles: before.miles + (after.miles - before.miles) * share,
    stretch: stretches.find((stretch) => encloses(stretch, at)),
  };
}

/**
 * Returns the average distance of the two samples that are nearest to a time. So it also has a value for a time outside the
 * track.
 */
export function getMilesFromJobSiteAt({ samples }: Track, at: Date): number | null {
  const nearestTwo = sortBy(samples, (sample) => Math.abs(Number(sample.at) - Number(at))).slice(0, 2);

  return mean(nearestTwo.map(({ miles }) => miles));
}
