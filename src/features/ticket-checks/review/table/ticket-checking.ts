import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, race, sleep, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { saveTicketAction } from '@features/hauling/billed-loads/change-ticket-status';
import { canUserRejectMaterialTransaction } from '@features/tickets/statuses/can-user-reject-material-transaction';
import { fetchStatusOptions } from '@features/tickets/statuses/ticket-status';
import { formatKey } from '@lib/labels/key-labels';
import { isStepForward } from '@lib/labels/status-labels';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UnsavedWork } from '@platform/page/unsaved-work';
import type { ReachableTicketStatus } from '@records/tickets/material-transaction-status';
import type { UserSourcedPhoto, UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import { shiftOf } from '../listed-ticket';
import { TicketLoader } from '../ticket-loader';
import { type Corrections, correctedRecordsOf } from './corrections';
import { ticketsOfSameNumber } from './same-number';

const CANCELLATION_MS = 3000;

/** The review of one ticket. Its records hold the corrections at once, and are saved before the ticket's status changes. */
export class TicketChecking extends ViewState<{ ticket: UserSourcedTicket; corrections: Corrections }> {
  @tracked accessor comment = '';
  @tracked accessor skipNotOverlappingValidation = false;
  /** The status that the ticket gets in a moment. Until then, the user can cancel the change. */
  @tracked accessor nextStatus: ReachableTicketStatus | null = null;

  /** Loads the full record, because the light copy lacks fields that the review needs. */
  readonly loading = computedTask(
    this,
    () => [this.props.ticket.id, this.props.ticket.status],
    () => this.load(),
  );

  readonly saveTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    // The save goes on if the user folds the ticket's row. Otherwise the corrections could be saved without the new status.
    function* (status?: ReachableTicketStatus, reason?: string): Flow {
      yield* toTheEnd(this, () => this.save(status, reason));
    },
  );

  /** Enter in a field calls this, too, because the table shows the corrections at once, as if they were saved. */
  readonly saveCorrections = (): void => {
    if (this.corrected.length > 0 && !this.hasInvalidCorrection) this.saveTask.start();
  };

  readonly cancelStatusChange = (): void => {
    this.nextStatus = null;
  };

  /** Has the server read a photo. If that fails, the ticket's values stay unverified. */
  private readonly readTask = task(this, { captureErrors: true }, function* (photo: UserSourcedPhoto): Flow {
    const request = this.use(Store).create('textraction', { serviceName: 'AWS_TEXTRACT' });
    request.pointAt('textractable', photo);

    yield* saveValues(request);
    if (!request.isOk) return;

    const read = { type: 'file-attachments', id: photo.id, meta: { textraction_data: request.data } };
    this.use(Store).push({ data: read }, 'user-sourced-material-transaction.file-attachment');
  });

  override setUp(): void {
    this.props.corrections.follow(this.props.ticket);
    this.onDestroy(this.use(UnsavedWork).add(() => this.comment !== ''));

    if (!this.use(SessionUser).isAdmin) return;
    for (const photo of this.props.ticket.fileAttachments)
      if (!photo.textractionData) this.readTask.start(photo);
  }

  get corrected() {
    return correctedRecordsOf(this.props.ticket);
  }

  get hasInvalidCorrection(): boolean {
    return this.props.ticket.materialUnitOfMeasureQuantities.some(
      ({ quantity, hasDirtyAttributesOrRelationships }) =>
        hasDirtyAttributesOrRelationships && !(Number(quantity) > 0),
    );
  }

  /** Whether a quantity is negative. A scale reports that if the truck was weighed empty after it was weighed loaded. */
  get hasNegativeQuantity(): boolean {
    return this.props.ticket.materialUnitOfMeasureQuantities.some(({ quantity }) => Number(quantity) < 0);
  }

  /**
   * Waits a moment, so that the user can take back a wrong click. Returns whether the change is still wanted. Another change of
   * status also cancels this one: the user may have folded the ticket, opened it again and accepted it.
   */
  private *waitForCancellation(status: ReachableTicketStatus): Flow<boolean> {
    const { ticket } = this.props;
    const before = ticket.status;
    const isCancelled = () => !this.nextStatus || ticket.status !== before;

    this.nextStatus = status;
    yield* race([sleep(CANCELLATION_MS), waitUntil(isCancelled)]);

    const isWanted = !isCancelled();
    this.nextStatus = null;
    return isWanted;
  }

  private *save(status?: ReachableTicketStatus, reason?: string): Flow {
    const { ticket } = this.props;
    const isRenumbered = 'ticketNumber' in ticket.changedAttributes();
    // Saves all corrections at the same time. If they waited for one another, closing the list would drop the later ones.
    yield* all(this.corrected.map((record) => record.save()));
    if (isRenumbered && status === 'accepted') yield* this.checkNewNumber();
    else if (isRenumbered) this.loading.retry();
    if (!status) return;
    if (!isStepForward(status) && !(yield* this.waitForCancellation(status))) return;

    const before = ticket.status;
    const comment = `${this.comment} ${reason ?? ''}`.trim() || null;
    yield* saveTicketAction(ticket, status, comment, this.skipNotOverlappingValidation);
    this.comment = '';
    // The ticket may disappear from the list now. The notice names it, so that the user can find it again after a mistake.
    if (!isStepForward(status))
      this.use(FlashMessages).info(
        `Ticket ${ticket.ticketNumber ?? 'without a number'}: ${formatKey(status)}`,
      );
    yield* followUp(ticket, () => this.use(TicketLoader).query({ id: ticket.id }));

    this.use(BilledLoads).followTask.start(shiftOf(ticket)?.id, [before, status]);
  }

  /**
   * The user has seen the other loads of the former number only. If the corrected one is taken, the first acceptance fails and says
   * so. Otherwise, a load that was entered twice would be paid twice.
   */
  private *checkNewNumber(): Flow {
    const { record } = this.loading.value ?? {};
    const twins = record && (yield* ticketsOfSameNumber(record));
    if (!twins?.length) return;

    this.loading.retry();
    throw refusal('Another load has the corrected ticket number. If both are right, accept once more.');
  }

  private *load() {
    const { ticket } = this.props;
    const record = yield* this.use(Store).find('material-transaction', ticket.id, { reload: true });
    const canReject = canUserRejectMaterialTransaction(ticket, this.use(Clock).now());
    const statuses = (yield* fetchStatusOptions(record)).filter(
      (status) => status !== 'rejected' || canReject,
    );

    return { record, statuses, twins: yield* ticketsOfSameNumber(record) };
  }
}
