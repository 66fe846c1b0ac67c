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

/** The start and end of a segment, with the totals before and after it. Durations are in minutes. */
export interface Stretch<Segment> {
  readonly segment: Segment;
  readonly startTime: Date;
  readonly endTime: Date;
  readonly priorTotalTonnage: number;
  readonly postTotalTonnage: number;
  readonly priorDuration: number;
  readonly postDuration: number;
  /** The minutes of all pauses before this segment. */
  readonly priorUnproductiveMins: number;
  /** The minutes of the pause before this segment. Null without a pause. */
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

/** Returns the minutes that a segment's quantity takes. The rate already allows for the unproductive minutes of each hour. */
export function productionMinutesOf({ quantity, quantityPerHour }: Pace): number {
  return safeDivide(quantity, quantityPerHour) * 60;
}

export function durationOf(segment: Pace): number {
  return productionMinutesOf(segment) + (segment.nonProductionMinutes ?? 0);
}

/** Calculates when each segment starts and ends. Each one begins when the one before it ends. */
export function rundownOf<Segment extends PacedSegment>(
  segments: readonly Segment[],
  start: Date,
): Rundown<Segment> {
  // Rounded, because an end could otherwise be a millisecond before its minute.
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
      priorUnproductiveMins:
        (previous?.priorUnproductiveMins ?? 0) + (previous?.segment.nonProductionMinutes ?? 0),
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
