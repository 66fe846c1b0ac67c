import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { followUp } from '@ui/forms/follow-up';
import { type AfterSave, type Ticket, waitFor } from '../chart-props';
import { MovedTimes } from './moved-times';

/** A ticket's dot. A refused move fails `saveTask`, whose errors the chart shows. */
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

  protected savedTimeOf() {
    return this.record.transactionAt;
  }

  protected *save(times: { transactionAt?: Date }): Flow {
    yield* saveValues(this.record, times);
    yield* waitFor(this.afterSave);
  }

  private *invalidate(): Flow {
    const { record } = this;
    const { status, trip } = record;
    const invalidation = record.use(Store).create('material-transaction-invalidation');

    this.saveTask.cancelAll();
    this.reset();
    if (!(yield* trySave(invalidation, { materialTransactionId: record.id }))) return;

    record.use(BilledLoads).followTask.start(trip?.tenderJobScheduleShiftId, [status, 'invalidated']);
    yield* followUp(record, () => record.reload());
    yield* waitFor(this.afterSave);
  }
}
