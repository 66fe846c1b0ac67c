import type { TimeRange } from '@features/driver-movement/tracks/track';
import type { DetectedIncident } from '@records/incidents/production-incident-detector';

export type Edge = 'startAt' | 'endAt';

/** A range that the user drew, or a detected incident that they picked and may adjust. */
export interface MarkedRange extends TimeRange {
  detected?: DetectedIncident;
  /** The incident is still going on, so `endAt` is only how far it is drawn. */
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

/** An edge that is dragged past the other collapses the range, and the drag goes on with that other edge. */
export function resized(range: MarkedRange, edge: Edge, at: Date): { range: MarkedRange; edge: Edge } {
  const other = edge === 'startAt' ? 'endAt' : 'startAt';
  const crosses = edge === 'startAt' ? at >= range.endAt : at <= range.startAt;
  const isOpenEnded = range.isOpenEnded && edge === 'startAt';

  return {
    range: { ...range, isOpenEnded, [edge]: crosses ? range[other] : at },
    edge: crosses ? other : edge,
  };
}

/** A step that would leave the axis is ignored, so the range keeps its length. */
export function moved(range: MarkedRange, ms: number, axis: TimeRange): MarkedRange {
  const [startAt, endAt] = [new Date(Number(range.startAt) + ms), new Date(Number(range.endAt) + ms)];

  return startAt >= axis.startAt && endAt <= axis.endAt ? { ...range, startAt, endAt } : range;
}
