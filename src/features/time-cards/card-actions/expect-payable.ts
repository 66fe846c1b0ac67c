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

/** Fails for a card whose hours have not been worked. One that is submitted or approved, alone or among many, passes here first. */
export function expectPayable(card: Card): void {
  const detail = unpaidReason(card, card.use(Clock).now(), zoneOf(card));
  if (detail) throw new ServerError([{ detail }]);
}
