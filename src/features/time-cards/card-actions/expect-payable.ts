import { refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import type { BaseModel } from '@data/records/base-model';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { TimeCard } from '@records/time-cards/time-card';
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
  if (detail) throw refusal(detail);
}

/**
 * Fails if a card lacks the quantities that somebody has to enter. A driver's connection may fail after the card was created and
 * before its quantities are saved. Nobody would be paid for such a card.
 */
export function* expectQuantities(card: TimeCard): Flow {
  // The driver has usually just saved them. So this needs no request on a weak network.
  if (card.peek('serviceTypeUnitOfMeasureQuantities').some(({ isNew }) => !isNew)) return;

  const lines = yield* orIfRefused(card.reloadRelationship('serviceTypeUnitOfMeasureQuantities'), null);
  if (lines?.length !== 0) return;

  const job = yield* card.load('job');
  const units = job ? yield* job.load('serviceTypeUnitOfMeasures') : [];
  if (units.every((unit) => unit.areQuantitiesCreatedAutomatically)) return;

  throw refusal('The hours and quantities of this time card were not saved. Edit it, and save it again.');
}
