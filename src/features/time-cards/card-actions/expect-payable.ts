import { ServerError } from '@core/errors/server-error';
import type { BaseModel } from '@data/records/base-model';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { unpaidReason } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';

interface Card extends BaseModel {
  addressTimeZoneId: Maybe<Zone>;
  startAt: Maybe<Date>;
  endAtDate: Maybe<Date>;
  downMinutes: Maybe<number>;
}

/**
 * Fails if a card with impossible hours is submitted or approved, such as hours that still lie ahead. Call this before each
 * such change.
 */
export function expectPayable(card: Card, newStatus: string): void {
  if (newStatus !== 'submitted' && newStatus !== 'approved') return;

  const detail = unpaidReason(card, card.use(Clock).now(), zoneOf(card));
  if (detail) throw new ServerError([{ detail }]);
}
