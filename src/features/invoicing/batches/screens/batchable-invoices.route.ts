import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { expectAmounts } from '@features/invoicing/lists/amounts-as-shown';
import { InvoiceSearch } from '@features/invoicing/lists/invoice-search';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { underscore } from '@lib/text/casing';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BATCHABLE_STATUSES } from '@records/invoices/invoice';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export class BatchableInvoicesRoute extends Route {
  override screen = this.screenState(InvoiceSearch);

  override modelTask = modelTask(this, function* () {
    const type = this.screen.invoiceType;

    const invoices = yield* this.use(QueryAll).perform(type, {
      filter: this.screen.scopedFilter,
      include: type === 'broker-invoice' ? 'buyer,seller' : 'seller',
      sort: '-invoice-date,-updated-at',
      meta: { [underscore(type)]: 'has_ticket_report' },
    });

    return invoices.filter((invoice) => invoice.isBatchableFor(partyOf(this).type));
  });

  /**
   * Reads the chosen invoices again, and returns those that can still be batched. A colleague may have batched, voided or repriced
   * some of them.
   */
  *stillBatchable(chosen: readonly Seen<RecordOf<'invoice'>>[]): Flow<readonly RecordOf<'invoice'>[]> {
    const shown = asShown(chosen, ({ totalAmount }) => totalAmount);
    const { type } = partyOf(this);
    const batchable = yield* recheck(this, shown, {
      noun: 'invoice',
      load: (ids) => this.use(QueryAll).byIds(this.screen.invoiceType, ids),
      whyNot: (invoice) =>
        !invoice.isBatchableFor(type) && (invoice.status === 'voided' ? 'voided' : 'in a batch'),
    });

    if (batchable.length < chosen.length) this.modelTask.reload();
    expectAmounts(shown, batchable);
    return batchable;
  }

  override beforeModel({ to: { params, query } }: Transition): void {
    if (BATCHABLE_STATUSES.some((status) => status === query['batch-status'])) return;

    this.transitionTo(this.screen.indexRouteName, {
      params,
      query: { ...query, 'batch-status': 'never_processed' },
    });
  }

  readonly onBatchCreate = (batchId: string): void => {
    const root = this.params.customer_id ? CUSTOMER : BRANCH;

    const batch = { route: `${root}.invoice-batches.show`, params: { invoice_batch_id: batchId } } as const;
    const leadsToList = this.screen.invoiceType === 'trucker-invoice';

    this.use(FlashMessages).success(`Invoice Batch #${batchId} was created.`, {
      ...(leadsToList && { ...batch, params: { ...this.params, ...batch.params }, linkLabel: 'Open Batch' }),
    });

    if (leadsToList) this.transitionTo(`${root}.invoices.truckers`);
    else this.transitionTo(batch.route, { params: batch.params });
  };
}
