import type { RecordOf } from '@core/store/record-types';
import { addMinutes } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { computeStartAt, type PlanStart } from '../plan-start';
import { totalSegmentPlannedMinutes } from './segment-minutes';

type Segment = RecordOf<'job-production-plan-segment'>;
type ConceptSegment = Pick<Segment, 'sequenceIndex' | 'plannedMinutes' | 'quantity'>;

type ConceptPlan<Item> = PlanStart & {
  readonly startTimeOffsetMins?: Maybe<number>;
  readonly jobProductionPlanSegments: readonly Item[];
};

export interface SegmentConcept<Item> {
  readonly segment: Item;
  readonly startTime: Date | null;
  readonly endTime: Date | null;
  readonly isProductive: boolean;
  readonly quantityPerHour: number | null;
}

/**
 * Returns a plan's segments with their start and end, for a chart. It uses the server's `plannedMinutes`, and fetches nothing.
 */
export function conceptOf<Item extends ConceptSegment>(plan: ConceptPlan<Item>) {
  const writtenStart = plan.startTime ? computeStartAt(plan) : null;
  const startAt = writtenStart && addMinutes(writtenStart, plan.startTimeOffsetMins ?? 0);
  const segments: SegmentConcept<Item>[] = [];

  for (const segment of sortBy(plan.jobProductionPlanSegments, (each) => each.sequenceIndex)) {
    const previous = segments.at(-1);
    segments.push(segmentConceptOf(segment, previous ? previous.endTime : startAt));
  }

  return {
    startAt,
    segments,
    firstSegmentStartTime: segments[0]?.startTime ?? null,
    lastSegmentEndTime: segments.at(-1)?.endTime ?? null,
    hasProductiveSegments: segments.some(({ isProductive }) => isProductive),
    resolvedGoalQuantity: sumBy(segments, ({ isProductive, segment }) =>
      isProductive ? segment.quantity : 0,
    ),
    /** These are minutes. The plan's own value is in hours. */
    resolvedGoalHours: totalSegmentPlannedMinutes(plan.jobProductionPlanSegments),
    maxProductionRate: Math.max(...segments.flatMap(({ quantityPerHour }) => quantityPerHour ?? [])),
  };
}

function segmentConceptOf<Item extends ConceptSegment>(
  segment: Item,
  startTime: Date | null,
): SegmentConcept<Item> {
  const { quantity, plannedMinutes } = segment;

  return {
    segment,
    startTime,
    endTime: startTime && plannedMinutes != null ? addMinutes(startTime, plannedMinutes) : null,
    isProductive: (quantity ?? 0) > 0,
    quantityPerHour: quantity && plannedMinutes ? quantity / (plannedMinutes / 60) : null,
  };
}
