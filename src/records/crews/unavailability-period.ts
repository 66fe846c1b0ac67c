import { wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

const PARTIAL_BELOW_MINUTES = 120;

interface Period {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  description: Maybe<string>;
}

export function isPartialUnavailability({ startAt, endAt }: Period): boolean {
  return Boolean(startAt && endAt && wholeMinutesBetween(startAt, endAt) < PARTIAL_BELOW_MINUTES);
}

/** Returns a key for grouping. People who are absent at the same time for the same reason have the same key. */
export function unavailabilityGroupKey({ startAt, endAt, description }: Period): string {
  return [startAt?.toISOString(), endAt?.toISOString(), description].join('-');
}
