import type { TimeRange } from '@features/driver-movement/tracks/track';
import { isSameInstant } from '@lib/dates/compare-dates';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

interface Span {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
}

interface Detail<Time> {
  model?: Time;
  /** Whether the positions show a stay with the same start and end. */
  sameJobSiteSegment: boolean;
  suggestedJobSiteTimeSegment?: TimeRange;
}

/**
 * Pairs a driver's recorded times on the job site with the stays that the positions show. A stay without a recorded time has a row
 * of its own.
 */
export function jobSiteTimeDetails<Time extends Span>(
  times: readonly Time[],
  stays: readonly TimeRange[],
): Detail<Time>[] {
  const staysWithoutTime = new Set(stays);

  const details = times.map((model): Detail<Time> => {
    const same = stays.find(
      ({ startAt, endAt }) => isSameInstant(startAt, model.startAt) && isSameInstant(endAt, model.endAt),
    );
    const stay = same ?? stays.find((each) => beginsOrEndsIn(model, each));
    if (stay) staysWithoutTime.delete(stay);

    return { model, sameJobSiteSegment: Boolean(same), suggestedJobSiteTimeSegment: same ? undefined : stay };
  });

  return sortBy(
    [
      ...details,
      ...[...staysWithoutTime].map((stay): Detail<Time> => ({
        sameJobSiteSegment: false,
        suggestedJobSiteTimeSegment: stay,
      })),
    ],
    (detail) => detail.model?.startAt,
    (detail) => detail.suggestedJobSiteTimeSegment?.startAt,
  );
}

function beginsOrEndsIn({ startAt, endAt }: Span, stay: TimeRange): boolean {
  return Boolean(
    (startAt && startAt >= stay.startAt && startAt < stay.endAt) ||
    (endAt && endAt > stay.startAt && endAt <= stay.endAt),
  );
}
