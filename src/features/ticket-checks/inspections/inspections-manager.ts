import { errorObjectsOf, isOutage, isRefusal, ServerError } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { failuresOf, sleep, waitUntil } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { without } from '@lib/lists/membership';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NetworkStatus } from '@platform/network/network-status';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PageUser } from '@session/user/page-user';
import { SessionUser } from '@session/user/session-user';
import { InspectionRejectionForm } from './inspection-rejection-form';
import { KeptWork } from './kept-work';
import {
  type InspectedLoad,
  type Inspection,
  loadInspections,
  StagedDeletion,
  StagedInspection,
  StagedPhotos,
  StagedSiteEvent,
  type StagedWork,
} from './staged-work';

/** The pause after a request that got no response. It is short: until a rejection arrives, its inspection accepts the whole load. */
const TRY_AGAIN_MS = 10_000;

/**
 * Inspectors work where the signal comes and goes. So their work is staged here and sent in order: at once, soon after a
 * request that got lost, when the network is back, or after the next login.
 *
 * Staged work is still there after the page was closed, except for photos and deletions. So the page warns before it closes.
 */
export class InspectionsManager extends Service {
  @tracked private accessor staged: readonly StagedWork[] = [];
  private readonly inspections = new Map<string, StagedInspection>();
  private readonly store = this.use(Store);
  private readonly keptWork = this.use(KeptWork);
  private resumedTicketIds: readonly string[] = [];

  constructor(app: App) {
    super(app);

    this.onDestroy(this.use(UnsavedWork).add(() => this.staged.some(({ shouldSave }) => shouldSave)));
    this.onDestroy(
      this.use(NetworkStatus).onNetworkChange((state) => state === 'ONLINE' && this.saveAllTask.start()),
    );
    this.onDestroy(this.use(PageUser).returns.add(() => this.saveAllTask.start()));
  }

  /** A ticket's work that the server has not received yet, or has refused. */
  unsentFor(ticketId: string): StagedWork[] {
    return this.staged.filter(({ materialTransactionId }) => materialTransactionId === ticketId);
  }

  buildInspection(ticketId: string): StagedInspection {
    const inspection = this.inspections.get(ticketId) ?? new StagedInspection(this.store, ticketId);
    this.inspections.set(ticketId, inspection);

    return inspection;
  }

  /** Always makes a new form. Otherwise a text that the user types and then abandons would be sent with the staged work. */
  buildRejection(load: InspectedLoad): InspectionRejectionForm {
    return new InspectionRejectionForm(
      this.store,
      load,
      this.buildInspection(load.id),
      this.unsentRejectionOf(load.id),
    );
  }

  buildSiteEvent(ticketId: string, eventLatitude?: number, eventLongitude?: number): StagedSiteEvent {
    return new StagedSiteEvent(this.store, ticketId, {
      eventAt: this.use(Clock).now(),
      eventLatitude,
      eventLongitude,
    });
  }

  /** Adds work to the next save. */
  stage(work: StagedWork): void {
    work.serverErrors = [];
    work.shouldSave = true;
    if (!this.staged.includes(work)) this.staged = [...this.staged, work];
    this.keptWork.keep(work);
  }

  /** Sends refused work again. A rejection is sent together with its inspection. */
  retry(work: StagedWork): void {
    if (work instanceof InspectionRejectionForm && work.inspectionForm.serverErrors.length > 0)
      this.stage(work.inspectionForm);

    this.stage(work);
    this.saveAllTask.start();
  }

  /** Drops a ticket's verdict that the server has not received. Its events stay. */
  discardVerdict(ticketId: string): void {
    for (const work of this.unsentFor(ticketId)) if (!(work instanceof StagedSiteEvent)) this.discard(work);
  }

  private discard(work: StagedWork | undefined): void {
    if (!work) return;

    work.shouldSave = false;
    this.staged = without(this.staged, work);
    this.keptWork.forget(work);
  }

  /** Accepts the whole load, in place of a rejection that has not been sent. */
  accept(ticketId: string): void {
    this.discard(this.unsentRejectionOf(ticketId));
    this.stage(this.buildInspection(ticketId));
    this.saveAllTask.start();
  }

  /** Sends a rejection, and fails if the server refuses it. Without a connection it succeeds, and the rejection is sent later. */
  *reject(form: InspectionRejectionForm, uploads: Uploads): Flow {
    if (form.validations.isInvalid) throw new Error(form.validations.messages[0]);

    this.discard(this.unsentRejectionOf(form.materialTransactionId));
    yield* this.sendVerdict([form.inspectionForm, form], uploads);
  }

  /** Records that the signed ticket in the photos accepts the whole load. Fails as `reject` does. */
  *acceptWithPhotos(ticketId: string, uploads: Uploads): Flow {
    yield* this.sendVerdict([this.buildInspection(ticketId)], uploads);
  }

  private *sendVerdict(verdict: readonly StagedWork[], uploads: Uploads): Flow {
    for (const part of verdict) this.stage(part);
    yield* this.saveAllTask.performUnlinked(verdict);

    const serverErrors = verdict.flatMap((part) => part.serverErrors);
    if (serverErrors.length > 0) {
      // The open form shows the refusal and keeps the typed values, so the manager need not keep them.
      for (const part of verdict) this.discard(part);
      throw new ServerError(uniqBy(serverErrors, 'detail'));
    }

    if (uploads.list.length === 0) return;
    this.stage(new StagedPhotos(this.store, verdict[0]?.materialTransactionId ?? '', uploads));
    this.saveAllTask.start();
  }

  stageDestroyInspection(inspection: Inspection): void {
    this.discardVerdict(inspection.materialTransactionId ?? '');
    this.stage(new StagedDeletion(inspection));
    this.saveAllTask.start();
  }

  /** Sends the staged work that is due. A notice shows each refusal, except for the work in `shownByCaller`. */
  readonly saveAllTask = task(
    this,
    { policy: 'enqueue' },
    function* (shownByCaller: readonly StagedWork[] = []): Flow {
      if (!(yield* this.fetchResumed())) return this.tryAgainTask.start();

      for (const work of this.staged)
        // The other work may depend on this one. So after an outage, all of it waits for the next try.
        if (!(work instanceof StagedPhotos) && !(yield* this.send(work, shownByCaller))) return;

      this.savePhotosTask.start();
    },
  );

  /** With a weak signal, photos take minutes. They have a task of their own, so that no other work waits for them. */
  readonly savePhotosTask = task(this, { policy: 'keepLatest' }, function* (): Flow {
    for (const work of this.staged) if (work instanceof StagedPhotos) yield* this.send(work);
  });

  /** Sends this work if it is due. Returns false if there is no connection. */
  private *send(work: StagedWork, shownByCaller: readonly StagedWork[] = []): Flow<boolean> {
    if (this.use(NetworkStatus).isOffline) return false;
    if (work.shouldSave && this.keptWork.isTakenOver(work)) this.discard(work);
    if (!work.shouldSave) return true;

    try {
      yield* work.tries.run(() => spawn(this, () => work.send()));
      this.discard(work);
    } catch (failure) {
      if (isOutage(failure)) {
        this.tryAgainTask.start();
        return false;
      }

      work.shouldSave = false;
      this.keptWork.forget(work);
      work.serverErrors = errorObjectsOf(failure);
      if (!shownByCaller.includes(work))
        this.use(FlashMessages).error(work.serverErrors[0]?.detail ?? '', {
          label: `Not saved: ${work.label}`,
        });
    }

    return true;
  }

  /** With a weak signal, requests get lost although the phone is online. So nothing would report that the network is back. */
  private readonly tryAgainTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* sleep(TRY_AGAIN_MS);
    this.saveAllTask.start();
  });

  /** Stages again the unsent work that an earlier page kept on this device. */
  readonly resumeTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* waitUntil(() => !!this.use(SessionUser).user);

    const entries = this.keptWork.takeOver();
    this.resumedTicketIds = uniq(entries.map(({ ticketId }) => ticketId));
    for (const entry of entries) this.stage(this.restore(entry));
    yield* this.saveAllTask.perform();
  });

  private restore(entry: ReturnType<KeptWork['takeOver']>[number]): StagedWork {
    const { ticketId: id } = entry;

    switch (entry.kind) {
      case 'inspection':
        return this.buildInspection(id);
      case 'rejection':
        return new InspectionRejectionForm(
          this.store,
          { id, tons: entry.tons },
          this.buildInspection(id),
          entry,
        );
      case 'event': {
        const { eventType, eventKind, eventAt, eventLatitude, eventLongitude } = entry;
        const event = new StagedSiteEvent(this.store, id, {
          eventAt: eventAt ? new Date(eventAt) : null,
          eventLatitude,
          eventLongitude,
        });
        return assign(event, { eventType, eventKind });
      }
    }
  }

  /**
   * Loads the inspections and events that the server already has, so that none is created twice. Returns false if the server
   * does not respond.
   */
  private *fetchResumed(): Flow<boolean> {
    if (this.resumedTicketIds.length === 0) return true;
    if (this.use(NetworkStatus).isOffline) return false;

    const filter = { 'material-transaction': this.resumedTicketIds.join(',') };
    const failures = yield* failuresOf([
      loadInspections(this.store, this.resumedTicketIds),
      this.use(QueryAll).perform('site-event', { filter, include: 'material-transaction' }),
    ]);
    // A user who may not read inspections can still save one, so a refusal does not count.
    const failure = failures.find((each) => !isRefusal(each));
    if (isOutage(failure)) return false;
    if (failure) throw failure;

    this.resumedTicketIds = [];
    return true;
  }

  private unsentRejectionOf(ticketId: string): InspectionRejectionForm | undefined {
    return this.unsentFor(ticketId).find((work) => work instanceof InspectionRejectionForm);
  }
}
