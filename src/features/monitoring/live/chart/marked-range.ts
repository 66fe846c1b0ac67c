import type { TimeRange } from '@features/driver-movement/tracks/track';
import type { DetectedIncident } from '@records/incidents/production-incident-detector';

export type Edge = 'startAt' | 'endAt';

/** The selected range of time. The user has drawn it, or has picked a detected incident and may change its ends. */
export interface MarkedRange extends TimeRange {
  detected?: DetectedIncident;
  /** Whether the incident is still going on. Its end is then not known, and `endAt` is the time up to which it is drawn. */
  isOpenEnded?: boolean;
}

export function rangeOfDetected(detected: DetectedIncident, now: Date): MarkedRange {
  const { start_at, end_at } = detected;

  return {
    startAt: new Date(start_at),
    endAt: end_at ? new Date(end_at) : now,
    isOpenEnded: !end_at,
    detected,
  };
}

/**
 * Moves one end of a range. If the user drags it past the other end, the range becomes empty, and the drag goes on with the other
 * end.
 */
export function resized(range: MarkedRange, edge: Edge, at: Date): { range: MarkedRange; edge: Edge } {
  const other = edge === 'startAt' ? 'endAt' : 'startAt';
  const crosses = edge === 'startAt' ? at >= range.endAt : at <= range.startAt;
  const isOpenEnded = range.isOpenEnded && edge === 'startAt';

  return {
    range: { ...range, isOpenEnded, [edge]: crosses ? range[other] : at },
    edge: crosses ? other : edge,
  };
}

/** Moves a whole range. A step beyond the axis does nothing, so the range keeps its length. */
export function moved(range: MarkedRange, ms: number, axis: TimeRange): MarkedRange {
  const [startAt, endAt] = [new Date(Number(range.startAt) + ms), new Date(Number(range.endAt) + ms)];

  return startAt >= axis.startAt && endAt <= axis.endAt ? { ...range, startAt, endAt } : range;
}
