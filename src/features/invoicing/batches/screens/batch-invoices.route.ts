import { refusal } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { Flow, Run } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { ENTRY_QUERY } from '../batch-entries';
import type { BatchEntry } from '../records/batch-copies';

const CONCERNS = [
  ['voided', 'Voided', 'Have them skipped'],
  ['repriced', 'Priced again', 'Make a file with the present amounts'],
] as const;

const numbersOf = (entries: readonly BatchEntry[], concern: BatchEntry['concern']) =>
  entries
    .filter((entry) => entry.concern === concern)
    .map(({ invoiceId }) => `#${invoiceId ?? ''}`)
    .join(', ');

export class BatchInvoicesRoute extends Route {
  override modelTask = modelTask(this, () => this.fetchEntries());

  /** The numbers of the batch's invoices that are voided or have another total now: "#20011, #20013". */
  numbersOf(concern: BatchEntry['concern']): string {
    return numbersOf(this.modelTask.value ?? [], concern);
  }

  /**
   * Fails if an invoice was voided or priced again since the batch was shown, because accounting would get a wrong amount. It also
   * fails if the server does not respond.
   */
  *expectAsShown(): Flow {
    const shown = new Map(this.modelTask.value?.map(({ id, concern }) => [id, concern]));
    const entries = yield* orIfRefused(this.fetchEntries({ include: 'invoice' }), []);
    const changed = entries.filter(({ id, concern }) => concern !== shown.get(id));

    for (const [concern, change, remedy] of CONCERNS) {
      const numbers = numbersOf(changed, concern);
      if (!numbers) continue;

      throw refusal(
        `${change} meanwhile: invoice ${numbers}. ${remedy}, or try again to process them all the same.`,
      );
    }
  }

  private fetchEntries(query: Query = ENTRY_QUERY): Run<BatchEntry[]> {
    return this.use(QueryAll).perform('invoice-batches.show.organization-invoices-batch-invoice', {
      ...query,
      filter: { 'organization-invoices-batch': this.param('invoice_batch_id') },
    });
  }
}
