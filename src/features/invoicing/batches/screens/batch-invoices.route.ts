import { ServerError } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { Flow, Run } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { compact } from '@lib/values/presence';
import { ENTRY_QUERY } from '../batch-entries';
import type { BatchEntry } from '../records/batch-copies';

const voidedIn = (entries: readonly BatchEntry[]) =>
  compact(entries.filter(({ isVoidedButCounted }) => isVoidedButCounted).map(({ invoiceId }) => invoiceId));

export class BatchInvoicesRoute extends Route {
  override modelTask = modelTask(this, () => this.fetchEntries());

  /** The voided invoices that are still in the batch. They would be paid, so somebody must skip them. */
  get voidedInvoiceIds(): string[] {
    return voidedIn(this.modelTask.value ?? []);
  }

  /**
   * Fails if an invoice was voided since the batch was shown, because it would be paid. It also fails if the server does not
   * respond.
   */
  *expectNoneVoided(): Flow {
    const shown = this.voidedInvoiceIds;
    const entries = yield* orIfRefused(this.fetchEntries({ include: 'invoice' }), []);
    const voided = voidedIn(entries).filter((id) => !shown.includes(id));
    if (voided.length === 0) return;

    const detail = `Voided meanwhile: ${voided.map((id) => `invoice #${id}`).join(', ')}. Have them skipped, or try again to process them all the same.`;
    throw new ServerError([{ status: '409', detail }]);
  }

  private fetchEntries(query: Query = ENTRY_QUERY): Run<BatchEntry[]> {
    return this.use(QueryAll).perform('invoice-batches.show.organization-invoices-batch-invoice', {
      ...query,
      filter: { 'organization-invoices-batch': this.param('invoice_batch_id') },
    });
  }
}
