import { toMillis, wholeMinutesBetween, type Instant } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

interface OpenRange {
  startAt?: Maybe<Instant>;
  endAt?: Maybe<Instant>;
}

/**
 * Returns for how many whole minutes `b` overlaps `a`, or null. If `a` has no start, it begins now. If `b` has no end, it has
 * lasted until now, and counts to the end of `a`.
 */
export function overlapMinutes(a: OpenRange, b: OpenRange, now: Instant): number | null {
  if (a.endAt == null || b.startAt == null) return null;

  const [aStart, aEnd] = [toMillis(a.startAt ?? now), toMillis(a.endAt)];
  const bStart = toMillis(b.startAt);
  if (bStart >= aEnd || toMillis(b.endAt ?? now) <= aStart) return null;

  return wholeMinutesBetween(Math.max(aStart, bStart), Math.min(aEnd, toMillis(b.endAt ?? aEnd)));
}
