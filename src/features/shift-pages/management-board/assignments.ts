import type { WritableValues } from '@core/reactive/assign';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { canCheckIn } from '@features/shifts/check-in/check-in-rules';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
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
  readonly saveTask = task(this, function* (shift: Candidate, values: Values): Flow<boolean> {
    if (!(yield* this.mayChangeHands(shift, values))) return false;

    const isSaved = yield* trySave(shift, values, { include: SAVE_INCLUDES, force: true });
    if (!isSaved) yield* this.reload(shift);

    return isSaved;
  });

  /** The real field or the draft, as the user's switch says at this moment. */
  driver(id: string): Values {
    return this.board.isOn('isDraftAssigning')
      ? { sellerOperationsContactDraftId: id }
      : { sellerOperationsContactId: id };
  }

  trailer(id: string): Values {
    return this.board.isOn('isDraftAssigning') ? { trailerDraftId: id } : { trailerId: id };
  }

  /** What "Remove" takes off: while assignments are drafts, the draft before the real one. */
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

  // Not owned by the board: its question stands, and is answered, on other pages too.
  readonly attachReleaseTask = task(
    { app: this.app },
    (shift: Candidate, releaseId: string, skipShiftValidation?: boolean) =>
      this.attachRelease(shift, releaseId, skipShiftValidation),
  );

  readonly unassignReleaseTask = task(this, function* (shift: Candidate, releaseId: string): Flow {
    const release = yield* this.use(Store).find('material-purchase-order-release', releaseId);
    const options = { include: RELEASE_INCLUDES, force: true };

    if (yield* trySave(release, { tenderJobScheduleShiftId: null }, options)) yield* this.reload(shift);
  });

  /** Fails when it is refused, for its editor to show. */
  *changeStartAt(shift: Candidate, newStartAt: Date): Flow {
    const change = this.use(Store).create('job-schedule-shift-start-at-change');

    try {
      yield* saveValues(change, { jobScheduleShiftId: shift.jobScheduleShiftId, newStartAt });
    } finally {
      this.reloadShiftTask.start(shift);
    }
  }

  /** Asks before a driver is replaced who has checked in or hauled: the shift keeps all of that for whoever comes next. */
  private *mayChangeHands(shift: Candidate, { sellerOperationsContactId: nextId }: Values): Flow<boolean> {
    const isReplacing = nextId !== undefined && nextId !== shift.sellerOperationsContactId;
    const isUnderWay = canCheckIn(shift, { isAdmin: false, now: this.use(Clock).now() });
    if (!shift.hasDriver || !isReplacing || !isUnderWay) return true;

    const worked = yield* this.use(Store).find('tender-job-schedule-shift', shift.id, {
      reload: true,
      include: 'seller-operations-contact,service-events',
      meta: { tender_job_schedule_shift: 'total_accepted_transactions' },
    });
    const loads = worked.loadCountAccepted;
    const deeds = compact([
      worked.readyToWorkServiceEvent && 'checked in',
      loads && `hauled ${countOf(loads, 'load')}`,
    ]);
    if (deeds.length === 0) return true;

    const name = worked.driver?.name ?? 'The driver';
    return yield* this.use(Confirm).ask({
      title: nextId ? 'Replace the driver of a shift under way?' : 'Remove the driver of a shift under way?',
      message: `${name} has ${deeds.join(' and ')}. All of it passes to the next driver, and ${name} can no longer enter a time card for this shift. To keep both drivers' work apart, split the shift instead.`,
      confirmLabel: nextId ? 'Replace Driver' : 'Remove Driver',
      cancelLabel: 'Keep Driver',
      isDestructive: true,
    });
  }

  private *attachRelease(shift: Candidate, releaseId: string, skipShiftValidation?: boolean): Flow {
    const release = yield* this.use(Store).find('material-purchase-order-release', releaseId);
    const former = this.board.shifts.all.find(({ materialPurchaseOrderReleases }) =>
      materialPurchaseOrderReleases.some(({ id }) => id === releaseId),
    );

    const values = { tenderJobScheduleShiftId: shift.id, skipShiftValidation };
    const isSaved = yield* trySave(release, values, { force: true });
    yield* this.reload(shift);

    if (isSaved) {
      if (former && former !== shift) yield* this.reload(former);
    } else if (!skipShiftValidation) {
      this.use(FlashMessages).add({
        type: 'purchase-order-release-validation',
        sticky: true,
        message: `Do you wish to turn off validation for release ${release.token}?`,
        btnText: 'Turn Off and Attach',
        action: () => this.attachReleaseTask.start(shift, releaseId, true),
        data: { release },
      });
    }
  }

  private readonly reloadShiftTask = task(this, function* (shift: Candidate): Flow {
    yield* this.use(Store).find(CANDIDATE, shift.id, { reload: true, include: INCLUDES });
  });

  /** When this fails too, the next poll brings the shift. */
  private reload(shift: Candidate) {
    return settled(this.reloadShiftTask.perform(shift));
  }
}
