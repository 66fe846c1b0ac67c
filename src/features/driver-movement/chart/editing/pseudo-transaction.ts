import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { changeTicketStatus } from '@features/hauling/billed-loads/change-ticket-status';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import { type AfterSave, type Ticket, waitFor } from '../chart-props';
import { MovedTimes } from './moved-times';

/**
 * A ticket that the user can move on the chart. If the server refuses the move, `saveTask` fails, and the chart shows its errors.
 */
export class PseudoTransaction extends MovedTimes<Ticket, 'transactionAt'> {
  readonly invalidateTransactionTask = task(this.record, { policy: 'drop' }, () => this.invalidate());

  constructor(
    ticket: Ticket,
    private readonly afterSave: AfterSave,
  ) {
    super(ticket);
  }

  get isUserSourced(): boolean {
    return /(^|\.)user$/.test(this.record.sourceModelName ?? '');
  }

  /** Whether the user may move or invalidate the ticket. Once the office has accepted the ticket, its driver may not. */
  get isMovable(): boolean {
    const { status, isInvalidated } = this.record;
    const { isDriver, isMemberOfBranch } = this.record.use(SessionUser);

    return !isInvalidated && (status !== 'accepted' || !isDriver || isMemberOfBranch);
  }

  protected savedTimeOf() {
    return this.record.transactionAt;
  }

  protected *save(times: { transactionAt?: Date }): Flow {
    yield* saveValues(this.record, times);
    yield* waitFor(this.afterSave);
  }

  private *invalidate(): Flow {
    this.saveTask.cancelAll();
    this.reset();
    yield* changeTicketStatus(this.record, 'invalidated');
    // The user may have dropped the ticket there by mistake, and it disappears from the chart. So the notice names it.
    this.record
      .use(FlashMessages)
      .info(`Ticket ${this.record.ticketNumber ?? 'without a number'}: Invalidated`);
    yield* waitFor(this.afterSave);
  }
}
