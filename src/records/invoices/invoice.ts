import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, day, hasMany, list, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { record } from '@data/records/record';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';

export const INVOICE_STATUSES = ['editing', 'approved', 'sent', 'revised', 'voided'] as const;

/** The statuses that an invoice can have in an organization's accounting system. */
export const BATCH_STATUSES = ['never_processed', 'revised', 'failed', 'processing', 'processed'] as const;

/** An invoice with one of these batch statuses can be added to a batch. */
export const BATCHABLE_STATUSES = ['never_processed', 'revised', 'failed'] as const;

interface LineItemRow {
  amount: number;
  time_card_id?: number;
  description?: string;
  quantity?: number;
  price_per_unit?: number;
}

/** Bills approved time cards. Only the server makes and changes invoices. */
export class Invoice extends record('invoice', {
  status: string({ readOnly: true }),
  invoiceDate: day({ readOnly: true }),
  dueOn: day({ readOnly: true }),
  totalAmount: number({ readOnly: true }),
  timeCardAmount: number({ readOnly: true }),
  notes: string,
  timeCardLineItemRows: list<LineItemRow>({ readOnly: true }),
  brokerBatchingStatus: string({ readOnly: true }),
  customerBatchingStatus: string({ readOnly: true }),
  truckerBatchingStatus: string({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),

  buyer: belongsTo(['customer', 'broker'], { readOnly: true }),
  seller: belongsTo(['broker', 'trucker'], { readOnly: true }),
  timeCards: hasMany('time-card', { inverse: 'invoices', readOnly: true }),
  invoiceStatusChanges: hasMany('invoice-status-change', { inverse: 'invoice', readOnly: true }),
  invoiceOrganizationBatchStatuses: hasMany('invoice-organization-batch-status', {
    inverse: 'invoice',
    readOnly: true,
  }),

  meta: meta<{
    has_ticket_report: boolean;
    payment_terms_details: unknown;
    default_organization_invoices_batch_status: unknown;
  }>(),
}) {
  get materialSuppliers(): RecordOf<'material-supplier'>[] {
    const sites = this.timeCards.flatMap(({ job }) => job?.materialSites ?? []);

    return uniq(compact(sites.map(({ materialSupplier }) => materialSupplier)));
  }

  /**
   * Returns the invoice's batch status for one kind of organization. The branch, the customer and the trucker each have their own
   * batches.
   */
  batchStatusFor(organizationType: string): Maybe<string> {
    if (organizationType === 'broker') return this.brokerBatchingStatus;

    return organizationType === 'trucker' ? this.truckerBatchingStatus : this.customerBatchingStatus;
  }

  /**
   * Whether the organization may add the invoice to a batch. It may not if the invoice was voided before its accounting system
   * had it. Otherwise, a void invoice could be paid.
   */
  isBatchableFor(organizationType: string): boolean {
    const batchStatus = this.batchStatusFor(organizationType);

    return (
      BATCHABLE_STATUSES.some((status) => status === batchStatus) &&
      !(this.status === 'voided' && batchStatus === 'never_processed')
    );
  }

  /** Loads the cost codes. An allocation only has their ids, so they cannot be included in a query. */
  @lazy get preloadCostCodesTask(): Task<void> {
    return task(this as Invoice, function* (): Flow {
      const cards = yield* this.load('timeCards');
      const allocations = yield* all(cards.map((card) => card.load('timeCardCostCodeAllocation')));
      const ids = uniq(allocations.flatMap((allocation) => allocation?.costCodeIdsViaDetails ?? []));

      yield* this.use(QueryAll).byIds('cost-code', ids);
    });
  }
}
