import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { AsyncRule, Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { isBlank, type Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { findOthers, TYPING_PAUSE } from './uniqueness';

/** More hours than this are usually a typing error, so the user must confirm them. */
export const MOST_HOURS = 14;
const MOST_TONS = 1500;

interface Ticketed extends BaseModel {
  ticketNumber: Maybe<string>;
  brokerTender: Maybe<RecordOf<'broker-tender'>>;
}

/** Checks that no other time card of the trucker has this ticket number. */
export function uniqueTicketNumber(card: Ticketed): AsyncRule {
  return validates.async({ allowBlank: true, debounce: TYPING_PAUSE }, function* (): Flow<Verdict> {
    const tender = yield* card.load('brokerTender');
    const seller = tender && (yield* tender.load('seller'));
    const others = yield* findOthers(card, { trucker: seller?.id, 'ticket-number': card.ticketNumber });

    return others.length === 0 || 'Ticket number must be unique.';
  });
}

interface Quantified {
  serviceTypeUnitOfMeasureQuantities: readonly RecordOf<'service-type-unit-of-measure-quantity'>[];
  /** The hours from the entered start to the entered end. */
  hoursOfTimes: Maybe<number>;
  skipQuantityValidation?: Maybe<boolean>;
  isSTUOMQValidationRequired?: Maybe<boolean>;
}

/**
 * Returns a message about the first quantity that is missing or unusually large. It also updates the quantities that follow from
 * the card's times.
 */
export function timeCardQuantities(card: Quantified): AsyncRule {
  const { hoursOfTimes, isSTUOMQValidationRequired: hasLimits } = card;
  const lines = card.skipQuantityValidation ? [] : card.serviceTypeUnitOfMeasureQuantities;
  const states = lines.map((line) => [line, line.quantity, line.userCanMutate, line.showOnTimeCard]);

  return validates.async({ dependsOn: [hoursOfTimes, hasLimits, states] }, function* (): Flow<Verdict> {
    for (const line of lines) {
      if (line.isQuantityDelegatedToTimeCardTruckerTotalMinutes) line.quantity = hoursOfTimes;

      const unit = yield* line.load('serviceTypeUnitOfMeasure');
      const measure = unit && (yield* unit.load('unitOfMeasure'));
      if (unit) yield* unit.load('serviceType');
      const isAskedFor = (line.userCanMutate || line.showOnTimeCard) && !line.isQuantitySetBeforeValidation;

      if (isAskedFor && isBlank(line.quantity)) return `${line.label} can't be blank.`;

      const quantity = hasLimits ? ((line.takesHoursOfTimes ? hoursOfTimes : line.quantity) ?? 0) : 0;
      if (measure?.isHour && quantity > MOST_HOURS) return 'Time card has a very large number of hours';
      if (measure?.isTon && quantity > MOST_TONS) return 'Time card has a very large number of tons';
    }

    return true;
  });
}

/**
 * Whether a card may be submitted with its start. Some customers require evidence, such as a check-in. If the card starts before
 * the check-in, only members of the branch or the customer may submit it.
 */
export function* checkImpliedStart(card: RecordOf<'time-card'>): Flow<Verdict> {
  const { isAdmin, userId } = card.use(SessionUser);
  if (!card.startAt || !card.isTimeCardStartAtEvidenceRequired || isAdmin) return true;

  // The driver may have checked in since the shift was loaded.
  yield* card.reload({ include: 'broker,customer,tender-job-schedule-shift' });

  const { startAt, tenderJobScheduleShift: shift } = card;
  const customer = card.customer ?? shift?.customer;
  const impliedStart = shift?.impliedTimeCardStartAt;
  if (!startAt || !customer || (impliedStart && startAt >= impliedStart)) return true;

  function* isMember(type: 'broker-membership' | 'customer-membership', organization: Maybe<{ id: string }>) {
    if (!organization) return false;

    const filter = { organization: organization.id, user: userId };
    return (yield* card.use(Store).query(type, { filter })).length > 0;
  }

  return (
    (yield* isMember('broker-membership', card.broker ?? shift?.broker)) ||
    (yield* isMember('customer-membership', customer)) ||
    'start at must be greater than or equal to the implied start'
  );
}

export function checkSomeTimeChanges(change: { hasSomeTimeChangesAttributes: boolean }): Verdict {
  return change.hasSomeTimeChangesAttributes || 'Must have at least one time change attribute set.';
}
