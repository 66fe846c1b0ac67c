import { MS_PER_MINUTE } from '@lib/dates/instant';
import { safeDivide } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export interface PacedSegment {
  readonly quantity: Maybe<number>;
  readonly quantityPerHour: Maybe<number>;
  readonly nonProductionMinutes: Maybe<number>;
  readonly isProductive: boolean;
}

/** A segment's place in the day. Durations are in minutes. */
export interface Stretch<Segment> {
  readonly segment: Segment;
  readonly startTime: Date;
  readonly endTime: Date;
  readonly priorTotalTonnage: number;
  readonly postTotalTonnage: number;
  readonly priorDuration: number;
  readonly postDuration: number;
  /** The length of the pause just before it, if there is one. */
  readonly previousUnproductiveMins: number | null;
}

export interface Rundown<Segment> {
  readonly stretches: readonly Stretch<Segment>[];
  readonly endTime: Date;
  readonly totalTonnage: number;
  readonly totalDuration: number;
  readonly totalProductionMinutes: number;
  readonly totalNonProductionMinutes: number;
}

type Pace = Omit<PacedSegment, 'isProductive'>;

/** The rate is a net one: the unproductive minutes of each hour are already in it. */
export function productionMinutesOf({ quantity, quantityPerHour }: Pace): number {
  return safeDivide(quantity, quantityPerHour) * 60;
}

export function durationOf(segment: Pace): number {
  return productionMinutesOf(segment) + (segment.nonProductionMinutes ?? 0);
}

/** Chains segments, given in plan order, one after another from the start. */
export function rundownOf<Segment extends PacedSegment>(
  segments: readonly Segment[],
  start: Date,
): Rundown<Segment> {
  // Rounded, or binary noise would leave an end one millisecond short of its minute.
  const timeAfter = (minutes: number) => new Date(start.getTime() + Math.round(minutes * MS_PER_MINUTE));
  const stretches: Stretch<Segment>[] = [];

  for (const segment of segments) {
    const previous = stretches.at(-1);
    const priorDuration = previous?.postDuration ?? 0;
    const priorTotalTonnage = previous?.postTotalTonnage ?? 0;
    const postDuration = priorDuration + durationOf(segment);
    const pause = previous?.segment.isProductive === false ? previous.segment : undefined;

    stretches.push({
      segment,
      startTime: timeAfter(priorDuration),
      endTime: timeAfter(postDuration),
      priorDuration,
      postDuration,
      priorTotalTonnage,
      postTotalTonnage: priorTotalTonnage + (segment.quantity ?? 0),
      previousUnproductiveMins: pause?.nonProductionMinutes ?? null,
    });
  }

  const last = stretches.at(-1);
  return {
    stretches,
    endTime: last?.endTime ?? start,
    totalTonnage: last?.postTotalTonnage ?? 0,
    totalDuration: last?.postDuration ?? 0,
    totalProductionMinutes: sumBy(segments, productionMinutesOf),
    totalNonProductionMinutes: sumBy(segments, (segment) => segment.nonProductionMinutes),
  };
}
