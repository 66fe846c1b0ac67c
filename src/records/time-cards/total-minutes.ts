import { inZone, minutesBetween, startOfMinute } from '@lib/dates/instant';
import { PLATFORM_ZONE, type Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

interface TimedCard {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  addressTimeZoneId?: Maybe<Zone>;
  downMinutes?: Maybe<number>;
  customerTravelMinutes?: Maybe<number>;
  truckerTravelMinutes?: Maybe<number>;
  excludeTravelMinutesFromTotalHours?: Maybe<boolean>;
}

/** A card that ends at or before its start ends on the next day, at the same time on the clock. */
export function endAtDateOf({ startAt, endAt, addressTimeZoneId }: TimedCard): Date | null {
  if (!startAt || !endAt || endAt > startAt) return endAt ?? null;

  return inZone(endAt, addressTimeZoneId || PLATFORM_ZONE)
    .plus({ days: 1 })
    .toJSDate();
}

/** The minutes billed to the customer or paid to the trucker. They differ by the travel that each side counts. */
export function calculateTotalMinutes(card: TimedCard, kind: 'customer' | 'trucker'): number | null {
  const endAt = endAtDateOf(card);
  if (!card.startAt || !endAt) return null;

  const span = minutesBetween(startOfMinute(card.startAt), startOfMinute(endAt));
  const travel = card.excludeTravelMinutesFromTotalHours ? 0 : (card[`${kind}TravelMinutes`] ?? 0);

  return span + Math.round(travel - Math.round(card.downMinutes ?? 0));
}
