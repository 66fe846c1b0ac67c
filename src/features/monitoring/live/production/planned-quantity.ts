import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

interface Segment {
  quantity: Maybe<number>;
  plannedMinutes: Maybe<number>;
}

export interface TimedSegment<Of> {
  segment: Of;
  startAt: Date;
  endAt: Date;
  startQuantity: number;
  endQuantity: number;
}

/** Calculates when each segment starts and ends. Each starts when the one before it ends. */
export function timedSegments<Of extends Segment>(segments: readonly Of[], start: Date): TimedSegment<Of>[] {
  let [endAt, endQuantity] = [start, 0];

  return segments.map((segment) => {
    const [startAt, startQuantity] = [endAt, endQuantity];
    endAt = addMinutes(startAt, segment.plannedMinutes ?? 0);
    endQuantity += segment.quantity ?? 0;

    return { segment, startAt, endAt, startQuantity, endQuantity };
  });
}

export function plannedTonsAt(segments: readonly TimedSegment<Segment>[], at: Date): number | undefined {
  const current = segments.find(({ endAt }) => at <= endAt);
  if (!current) return segments.at(-1)?.endQuantity;

  const { quantity, plannedMinutes } = current.segment;
  const minutes = Math.max(0, wholeMinutesBetween(current.startAt, at));

  return current.startQuantity + ((quantity ?? 0) * minutes) / (plannedMinutes || 1);
}

/** Returns the segment at a time. Before the plan, it is the first one, and after the plan the last. */
export function segmentAt<Of>(segments: readonly TimedSegment<Of>[], at: Date): Of | undefined {
  return segments.find(({ startAt, endAt }, index) =>
    index === segments.length - 1 ? startAt <= at : at <= endAt,
  )?.segment;
}
