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

/** Lays the segments end to end. */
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

/** The first segment also serves before the plan, and the last one after it. A lone segment is the last. */
export function segmentAt<Of>(segments: readonly TimedSegment<Of>[], at: Date): Of | undefined {
  return segments.find(({ startAt, endAt }, index) =>
    index === segments.length - 1 ? startAt <= at : at <= endAt,
  )?.segment;
}
