import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { AsyncRule, Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { isBlank, type Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { findOthers, TYPING_PAUSE } from './uniqueness';

/** More than that is asked about, since it is mostly a slip. */
export const MOST_HOURS = 14;
const MOST_TONS = 1500;

interface Ticketed extends BaseModel {
  ticketNumber: Maybe<string>;
  brokerTender: Maybe<RecordOf<'broker-tender'>>;
}

/** Among the time cards of the same trucker. */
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
  /** The hours that the card's times give, rather than those of its last save. */
  hoursOfTimes: Maybe<number>;
  skipQuantityValidation?: Maybe<boolean>;
  isSTUOMQValidationRequired?: Maybe<boolean>;
}

/** Finds the first quantity that is missing or implausible. It also sets the quantities that follow the card's hours. */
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
 * Whether a card may be submitted with its start. Some customers want evidence, such as a check-in. Then only members of the branch
 * or the customer may submit an earlier start.
 */
export function* checkImpliedStart(card: RecordOf<'time-card'>): Flow<Verdict> {
  const { isAdmin, userId } = card.use(SessionUser);
  if (!card.startAt || !card.isTimeCardStartAtEvidenceRequired || isAdmin) return true;

  // The shift that is held may not know yet that the driver has checked in.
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
