import { type Instant, wholeMinutesBetween } from '@lib/dates/instant';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { Rundown, PacedSegment } from './rundown';

interface Goals {
  readonly startAt: Maybe<Date>;
  readonly endAt: Maybe<Date>;
  readonly goalRate: Maybe<number>;
}

/** Returns the whole minutes from the start to a time. If the time lies after the end, this is the whole duration. */
function calculateElapsedTimeInMins(start: Instant, time: Date, end: Date): number {
  return wholeMinutesBetween(start, end > time ? time : end);
}

export function segmentProductionAsOf({ stretches }: Rundown<PacedSegment>, time: Date): number {
  const begun = stretches.filter(({ segment, startTime }) => segment.isProductive && startTime < time);

  return sumBy(
    begun,
    ({ segment, startTime, endTime }) =>
      ((segment.quantityPerHour ?? 0) / 60) * calculateElapsedTimeInMins(startTime, time, endTime),
  );
}

export function goalProductionAsOf({ startAt, endAt, goalRate }: Goals, time: Date): number {
  if (!startAt || !endAt || !goalRate) return 0;

  return Math.max(0, (goalRate / 60) * calculateElapsedTimeInMins(startAt, time, endAt));
}

/**
 * Returns the segment that is worked on at that time. During a pause, this is the segment before it. Outside the plan's hours, it
 * is the last one.
 */
export function productiveSegmentAt<Segment extends PacedSegment>(
  { stretches }: Rundown<Segment>,
  time: Date,
): Segment | undefined {
  const index = stretches.findIndex(({ startTime, endTime }) => startTime <= time && time <= endTime);
  const reached = index < 0 ? stretches : stretches.slice(0, index + 1);

  return reached.findLast(({ segment }) => segment.isProductive)?.segment;
}
