import { assign, type WritableValues } from '@core/reactive/assign';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, waitUntil } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { askToHandOver, reopenCheckIn } from '@features/shifts/assigning/hand-over';
import { replacingDrafts } from '@features/shifts/assigning/replacing-drafts';
import { rescheduleShift } from '@features/shifts/editing/reschedule-shift';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Confirm } from '@ui/overlays/confirm';
import type { Board } from './board';
import { RELEASE_INCLUDES } from './fleet';
import { CANDIDATE, type Candidate, INCLUDES } from './records/shift-candidates';

const SAVE_INCLUDES =
  'seller-operations-contact,seller-operations-contact-draft,tractor,trailer,trailer.trailer-classification,trailer-draft';

const FIELDS = {
  driver: ['sellerOperationsContactId', 'sellerOperationsContactDraftId'],
  trailer: ['trailerId', 'trailerDraftId'],
} as const;

interface Removal {
  kind: keyof typeof FIELDS;
  isDraft: boolean;
  field: (typeof FIELDS)[keyof typeof FIELDS][number];
}

type Values = WritableValues<Candidate>;

/** Everything that the board writes. A refusal is flashed, and the shift then shows what the server has. */
export class Assignments extends BoardPart<Board> {
  /** The hand-over may ask the server first. So the save goes on if the user leaves the board at once. */
  readonly saveTask = task(this, (shift: Candidate, values: Values): Run<boolean> =>
    toTheEnd(this, () => this.save(shift, values)),
  );

  /** Returns the values that assign a driver. If the user assigns drafts, these fill the draft field. */
  driver(id: string): Values {
    return this.board.isOn('isDraftAssigning')
      ? { sellerOperationsContactDraftId: id }
      : { sellerOperationsContactId: id };
  }

  trailer(id: string): Values {
    return this.board.isOn('isDraftAssigning') ? { trailerDraftId: id } : { trailerId: id };
  }

  /** Returns what "Remove" takes off. While the user assigns drafts, that is the draft, if there is one. */
  removable(shift: Candidate, kind: keyof typeof FIELDS): Removal | undefined {
    const [real, draft] = FIELDS[kind];
    const isDraft = this.board.isOn('isDraftAssigning') && !!shift[draft];

    return isDraft || shift[real] ? { kind, isDraft, field: isDraft ? draft : real } : undefined;
  }

  readonly removeTask = task(this, function* (shift: Candidate, { kind, isDraft, field }: Removal): Flow {
    const needsConsent = !isDraft && this.board.isOn('isDraftAssigning');

    const isWanted =
      !needsConsent ||
      (yield* this.use(Confirm).ask({
        title: `Remove the assigned ${kind}?`,
        message: `You are assigning drafts, but this ${kind} is not one. The change counts at once.`,
        confirmLabel: `Remove ${kind}`,
        isDestructive: true,
      }));
    if (isWanted) yield* this.saveTask.perform(shift, { [field]: null });
  });

  confirmDraft(shift: Candidate): void {
    const { sellerOperationsContactDraftId: driverId, trailerDraftId: trailerId } = shift;

    this.saveTask.start(shift, {
      ...(driverId && { sellerOperationsContactId: driverId, sellerOperationsContactDraftId: null }),
      ...(trailerId && { trailerId, trailerDraftId: null }),
    });
  }

  // The board does not own this task, because the user may answer its question on another page.
  readonly attachReleaseTask = task(
    { app: this.app },
    (shift: Candidate, releaseId: string, skipShiftValidation?: boolean) =>
      this.attachRelease(shift, releaseId, skipShiftValidation),
  );

  readonly unassignReleaseTask = task(this, function* (shift: Candidate, releaseId: string): Flow {
    const release = yield* this.use(Store).find('material-purchase-order-release', releaseId);
    const options = { include: RELEASE_INCLUDES };

    if (yield* trySave(release, { tenderJobScheduleShiftId: null }, options)) yield* this.reload(shift);
  });

  /** Throws if the server refuses, so that the editor shows the reason. */
  *changeStartAt(shift: Candidate, newStartAt: Date): Flow {
    try {
      yield* rescheduleShift(shift, shift.jobScheduleShiftId, newStartAt);
    } finally {
      this.reloadShiftTask.start(shift);
    }
  }

  private *save(shift: Candidate, values: Values): Flow<boolean> {
    // Waits until an earlier drop on this shift is saved. Otherwise, its driver would look like one whom a colleague has assigned.
    yield* waitUntil(() => shift.changedRelationships().length === 0);

    const { id, startAt, sellerOperationsContactId } = shift;
    const changes = replacingDrafts(shift, values);
    // Shows the driver before the server is asked. Otherwise, quick assign would propose the same driver for the next shift.
    assign(shift, changes);

    const wanted = yield* askToHandOver(this, { id, startAt, sellerOperationsContactId }, values);
    if (wanted !== 'replaced') {
      shift.rollback();
      if (wanted === 'kept') yield* this.reload(shift);
      else
        try {
          yield* wanted();
        } finally {
          // If a colleague has split the shift already, the user has to see the new one.
          this.board.shifts.load.reloadAll();
        }
      return false;
    }

    const isSaved = yield* trySave(shift, changes, { include: SAVE_INCLUDES });
    if (!isSaved) yield* this.reload(shift);
    else yield* reopenCheckIn(this, shift, sellerOperationsContactId);

    return isSaved;
  }

  private *attachRelease(shift: Candidate, releaseId: string, skipShiftValidation?: boolean): Flow {
    const release = yield* this.use(Store).find('material-purchase-order-release', releaseId);
    const former = this.board.shifts.all.find(({ materialPurchaseOrderReleases }) =>
      materialPurchaseOrderReleases.some(({ id }) => id === releaseId),
    );

    const { tenderJobScheduleShiftId: formerShiftId } = release;
    const values = { tenderJobScheduleShiftId: shift.id, skipShiftValidation };
    const isSaved = yield* trySave(release, values);
    yield* this.reload(shift);

    if (isSaved) {
      if (former && former !== shift) yield* this.reload(former);
    } else if (!skipShiftValidation && release.tenderJobScheduleShiftId === formerShiftId) {
      // If a colleague has given the release to another shift, the validation is not the reason.
      this.use(FlashMessages).add({
        type: 'purchase-order-release-validation',
        sticky: true,
        message: `Do you wish to turn off validation for ${joinPresent(['release', release.token])}?`,
        btnText: 'Turn Off and Attach',
        action: () => this.attachReleaseTask.start(shift, releaseId, true),
        data: { release },
      });
    }
  }

  private readonly reloadShiftTask = task(this, function* (shift: Candidate): Flow {
    yield* this.use(Store).find(CANDIDATE, shift.id, { reload: true, include: INCLUDES });
  });

  /** Reloads a shift. If that fails, the next poll loads it. */
  private reload(shift: Candidate) {
    return settled(this.reloadShiftTask.perform(shift));
  }
}
