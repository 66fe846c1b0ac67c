import { minutesBetween, startOfMinute } from '@lib/dates/instant';
import { addDaysInZone } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { zoneOf, type Placed } from '@records/zones/zone-of';

type TimedCard = Placed & {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  downMinutes?: Maybe<number>;
  customerTravelMinutes?: Maybe<number>;
  truckerTravelMinutes?: Maybe<number>;
  excludeTravelMinutesFromTotalHours?: Maybe<boolean>;
};

/** A card that ends at or before its start ends on the next day, at the same time on the clock. */
export function endAtDateOf(card: TimedCard): Date | null {
  const { startAt, endAt } = card;
  if (!startAt || !endAt || endAt > startAt) return endAt ?? null;

  return addDaysInZone(endAt, 1, zoneOf(card));
}

/** The minutes billed to the customer or paid to the trucker. They differ by the travel that each side counts. */
export function calculateTotalMinutes(card: TimedCard, kind: 'customer' | 'trucker'): number | null {
  const endAt = endAtDateOf(card);
  if (!card.startAt || !endAt) return null;

  const span = minutesBetween(startOfMinute(card.startAt), startOfMinute(endAt));
  const travel = card.excludeTravelMinutesFromTotalHours ? 0 : (card[`${kind}TravelMinutes`] ?? 0);

  return span + Math.round(travel - Math.round(card.downMinutes ?? 0));
}
