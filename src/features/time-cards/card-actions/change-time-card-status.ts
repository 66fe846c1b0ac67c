import { refusal, ServerError } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { type ActionOptions, saveAction } from '@data/persistence/save-action';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { TimeCard } from '@records/time-cards/time-card';
import { getTimeCardActionModelNameFromNewStatus } from '@records/time-cards/time-card-action';
import { checkImpliedStart } from '@records/validators/time-card-rules';
import { zoneOf } from '@records/zones/zone-of';
import { followUp } from '@ui/forms/follow-up';
import { expectPayable, expectQuantities } from './expect-payable';

/** Include this in every reload that can change the status. Otherwise the history would lack the change. */
export const STATUS_HISTORY = 'time-card-status-changes,time-card-status-changes.changed-by';

interface Change {
  newStatus: string;
  comment?: Maybe<string>;
  skipQuantityValidation?: boolean;
  createZeroPpuMissingRates?: boolean;
}

/** Gives a card another status. Fails if its hours do not allow that, or if the server refuses. */
export function* changeTimeCardStatus(timeCard: TimeCard, change: Change): Flow {
  const { newStatus } = change;
  expectPayable(timeCard, newStatus);

  const verdict = newStatus === 'submitted' ? yield* checkImpliedStart(timeCard) : true;
  if (verdict !== true) throw new ServerError([{ detail: verdict }, { detail: howToSubmit(timeCard) }]);
  if (newStatus === 'submitted') yield* expectQuantities(timeCard);
  if (newStatus === 'unapproved') yield* expectNotInvoiced(timeCard);

  yield* saveTimeCardStatus(timeCard, change);
}

/** Fails if somebody has billed the card since the page was loaded. Its driver could then change hours that are on an invoice. */
function* expectNotInvoiced(timeCard: TimeCard): Flow {
  yield* orIfRefused(timeCard.reloadRelationship('invoices'), null);
  if (!timeCard.isInvoiced) return;

  throw refusal(
    'This time card has been invoiced, so it stays approved. To correct its hours, use “Change Times”.',
  );
}

/** Tells the driver when the card can start, and whom to ask. The server's own message says neither. */
function howToSubmit(timeCard: TimeCard): string {
  const implied = timeCard.tenderJobScheduleShift?.impliedTimeCardStartAt;
  // A start is entered in whole minutes, so this rounds up.
  const earliest = implied && new Date(Math.ceil(implied.getTime() / 60_000) * 60_000);
  const { formatWhen } = timeCard.use(DateTimeFormatter);

  return earliest
    ? `The earliest start that you can submit is ${formatWhen(earliest, { timeZone: zoneOf(timeCard) })}. Enter that, or ask dispatch to submit this card.`
    : 'No check-in shows when this work began. Ask dispatch to submit this card.';
}

/** The unsaved action that gives a card, or a list's light copy of one, its new status. */
export function statusActionOn(
  card: BaseModel,
  { newStatus, ...values }: Change,
): RecordOf<'time-card-action'> {
  const type = getTimeCardActionModelNameFromNewStatus(newStatus);
  if (!type) throw new Error(`No action makes a time card "${newStatus}"`);

  return card.use(Store).create(type, { timeCardId: card.id, ...values });
}

/** Saves the action that leads to a status, then reloads the card and its history. Only the server checks the hours. */
export function* saveTimeCardStatus(timeCard: TimeCard, change: Change, options?: ActionOptions): Flow {
  const reload = () => timeCard.reload({ include: STATUS_HISTORY });

  yield* saveAction(statusActionOn(timeCard, change), reload, undefined, options);
  yield* followUp(timeCard, reload);
}

/** Returns the statuses that the user may give the card now. The server checks them again. */
export function statusOptionsOf(card: TimeCard): string[] {
  const { isEditable, isSubmitted, isApproved } = card;

  if (isEditable) return ['submitted'];
  if (isSubmitted) return mayReview(card) ? ['unsubmitted', 'rejected', 'approved'] : ['unsubmitted'];

  return isApproved && !card.isInvoiced && mayReview(card) ? ['unapproved'] : [];
}

export function mayReview(card: TimeCard): boolean {
  return Boolean(card.currentUserCanApprove) || card.isUserBranchMember;
}
