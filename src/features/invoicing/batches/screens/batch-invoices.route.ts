import { Route } from '@core/router/route';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { ENTRY_QUERY } from '../batch-entries';

export class BatchInvoicesRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const id = this.param('invoice_batch_id');
    const { entries } = yield* all({
      entries: this.use(QueryAll).perform('invoice-batches.show.organization-invoices-batch-invoice', {
        ...ENTRY_QUERY,
        filter: { 'organization-invoices-batch': id },
      }),
      batch: this.use(Store).find('organization-invoices-batch', id, {
        reload: true,
        include:
          'invoices,invoices.seller,invoices.buyer,invoices.time-cards,invoices.time-cards.service-type-unit-of-measure-quantities',
      }),
    });

    return entries;
  });
}
