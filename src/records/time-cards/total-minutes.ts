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

/** Returns the end of a time card. If the card ends at or before the time of its start, this is on the next day. */
export function endAtDateOf(card: TimedCard): Date | null {
  const { startAt, endAt } = card;
  if (!startAt || !endAt || endAt > startAt) return endAt ?? null;

  return addDaysInZone(endAt, 1, zoneOf(card));
}

/**
 * Returns the minutes that the customer pays, or those that the trucker is paid for. The two can have different travel minutes.
 */
export function calculateTotalMinutes(card: TimedCard, kind: 'customer' | 'trucker'): number | null {
  const endAt = endAtDateOf(card);
  if (!card.startAt || !endAt) return null;

  const span = minutesBetween(startOfMinute(card.startAt), startOfMinute(endAt));
  const travel = card.excludeTravelMinutesFromTotalHours ? 0 : (card[`${kind}TravelMinutes`] ?? 0);

  return span + Math.round(travel - Math.round(card.downMinutes ?? 0));
}
