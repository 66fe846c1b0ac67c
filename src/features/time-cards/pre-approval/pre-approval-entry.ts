import { isRefusal } from '@core/errors/server-error';
import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { CleanUp } from '@data/persistence/clean-up';
import { Fetch } from '@data/persistence/fetch';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Shift } from '@features/shifts/frame/shift';
import { sortByDate } from '@lib/dates/compare-dates';
import { type Maybe, compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import {
  asMaximumQuantities,
  ServiceTypeUnitOfMeasureQuantityItem,
} from '@records/time-cards/service-type-unit-of-measure-quantity-item';
import type { TimeCard } from '@records/time-cards/time-card';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { SessionUser } from '@session/user/session-user';
import { saveTimeCardStatus } from '../card-actions/change-time-card-status';
import { loadShiftForForms } from './load-shift-for-forms';
import { unitOf } from './pre-approval-defaults';
import { PRE_APPROVE_RIGHT } from './pre-approval-rights';

const PERMISSION_ATTEMPTS = 3;
const PERMISSION_PAUSE = 1000;

/** A shift's pre-approval while its form is open. When the form closes, it drops what was not saved. */
export class PreApprovalEntry extends ViewState<{ shiftId: string }> {
  /** Takes a submitted card back for the save, and submits it again. */
  @tracked accessor updatePreApprovalOfSubmittedTimecard = false;
  @tracked accessor overrideEndlessProductionIncidentDownTimeValidation = false;
  @tracked accessor feedbackReason: Maybe<RecordOf<'shift-feedback-reason'>> = null;
  @tracked accessor feedbackNote = '';
  /** Set if a save has taken the card back, or may have, and then failed. The next save submits the card again. */
  @tracked accessor owesSubmission = false;

  private readonly store = this.use(Store);
  private readonly cleanUp = new CleanUp(this, () => this.leave());
  private opened: TimeCardPreApproval | undefined;
  private openedMaximums: unknown;

  /** Null for a user who may not pre-approve the shift. */
  readonly loaded = computedTask(
    this,
    () => this.props.shiftId,
    function* (shiftId): Flow<{ preApproval: TimeCardPreApproval | null }> {
      const [shift, isPermitted] = yield* all([
        loadShiftForForms(this.store, shiftId),
        this.permissionTask.perform(shiftId),
      ]);
      const preApproval = isPermitted ? yield* shift.getTimeCardPreApprovalTask.perform() : null;
      if (!preApproval) return { preApproval };
      // The note of the work start may say why it was late.
      if (preApproval.isNew) preApproval.note ||= shift.workStartAtServiceEvent?.note ?? null;

      this.opened = preApproval;
      this.openedMaximums = asMaximumQuantities.serialize(preApproval.maximumQuantitiesAttributes);
      // The form edits copies, because a rollback does not undo changes inside the items.
      preApproval.maximumQuantitiesAttributes = preApproval.maximumQuantitiesAttributes.map(
        (item) => new ServiceTypeUnitOfMeasureQuantityItem(this.app, item),
      );
      for (const item of preApproval.maximumQuantitiesAttributes) yield* unitOf(item);

      return { preApproval };
    },
  );

  private readonly permissionTask = task(this, function* (shiftId: string): Flow<boolean> {
    for (let attempt = 1; ; attempt++) {
      try {
        const right = yield* this.use(Fetch).meta('tender-job-schedule-shift', shiftId, PRE_APPROVE_RIGHT);
        return right === true;
      } catch (failure) {
        if (attempt === PERMISSION_ATTEMPTS) throw failure;
        yield* sleep(PERMISSION_PAUSE);
      }
    }
  });

  override setUp(): void {
    this.onDestroy(() => this.opened?.setExplicitDownMinutesFromEstimateTask.cancelAll());
  }

  private leave(): void {
    if (this.opened?.hasDirtyAttributesOrRelationships && !this.opened.isSaving) this.opened.rollback();
    if (this.owesSubmission)
      this.use(FlashMessages).warning(
        'The time card may have been taken back. Check whether it is submitted.',
      );
  }

  get shift(): Shift | undefined {
    return this.store.peek('tender-job-schedule-shift', this.props.shiftId);
  }

  get timeCard(): TimeCard | undefined {
    return this.shift?.timeCards.find(({ isNew }) => !isNew);
  }

  get isDownTimePreventingFormSubmission(): boolean {
    return (
      Boolean(this.shift?.isDownTimeIncidentWithoutEndAt) &&
      !this.overrideEndlessProductionIncidentDownTimeValidation
    );
  }

  /** The ends of the driver's earlier cards of the day, the latest first. */
  get suggestedStartAts(): Date[] {
    return compact(this.otherCards((start, own) => start <= own).map((card) => card.endAtDate)).toReversed();
  }

  /** The starts of the driver's later cards of the day. */
  get suggestedEndAts(): Date[] {
    return compact(this.otherCards((start, own) => start >= own).map((card) => card.startAt));
  }

  private otherCards(fits: (startAt: Date, impliedStartAt: Date) => boolean): TimeCard[] {
    const { shift } = this;
    const own = shift?.impliedStartAt;
    const others = shift?.driverDay?.tenderJobScheduleShifts.filter((other) => other !== shift) ?? [];

    return sortByDate(
      others.flatMap((other) => other.timeCards),
      'startAt',
    ).filter(({ startAt }) => startAt && own && fits(startAt, own));
  }

  /** Whether a saved pre-approval has kept its maximums. */
  hasSameMaximums({ isNew, maximumQuantitiesAttributes: copies }: TimeCardPreApproval): boolean {
    return !isNew && isSameValue(asMaximumQuantities.serialize(copies), this.openedMaximums);
  }

  save(preApproval: TimeCardPreApproval): Flow {
    return this.cleanUp.after(this.saveInOrder(preApproval));
  }

  private *saveInOrder(preApproval: TimeCardPreApproval): Flow {
    const { timeCard } = this;
    // The card that was taken back is submitted again without a check of its hours, because the pre-approval has just set them.
    const change = (newStatus: string, comment: string) =>
      timeCard
        ? saveTimeCardStatus(
            timeCard,
            { newStatus, comment, skipQuantityValidation: true },
            { isAutomatic: true },
          )
        : [];

    if (this.owesSubmission && timeCard) {
      // The last response may have been lost. Then only the server knows whether the card was taken back, or submitted again.
      yield* timeCard.reload();
      this.owesSubmission = timeCard.status === 'editing';
    }

    if (this.updatePreApprovalOfSubmittedTimecard && !preApproval.isNew && timeCard?.isSubmitted) {
      this.owesSubmission = true;
      try {
        yield* change('unsubmitted', 'Unsubmitted for pre approval changes');
      } catch (failure) {
        this.owesSubmission = !isRefusal(failure);
        throw failure;
      }
    }

    yield* this.savePreApproval(preApproval);

    if (this.owesSubmission) {
      yield* change('submitted', 'Submitted for pre approval changes');
      this.owesSubmission = false;
    }

    yield* this.saveFeedback();
  }

  /** Leaves out maximums that the user has not changed, so that a colleague's new maximums stay. */
  private *savePreApproval(preApproval: TimeCardPreApproval): Flow {
    const copies = preApproval.maximumQuantitiesAttributes;
    if (this.hasSameMaximums(preApproval)) preApproval.rollbackField('maximumQuantitiesAttributes');

    try {
      yield* preApproval.saveTask.perform();
    } catch (failure) {
      preApproval.maximumQuantitiesAttributes = copies;
      throw failure;
    }
  }

  private *saveFeedback(): Flow {
    const reason = this.feedbackReason;
    if (!reason) return;

    yield* saveValues(this.store.create('shift-feedback'), {
      tenderJobScheduleShiftId: this.props.shiftId,
      createdById: this.use(SessionUser).userId,
      reason,
      rating: reason.defaultRating,
      note: this.feedbackNote || null,
    });
    this.feedbackReason = null;
  }
}
