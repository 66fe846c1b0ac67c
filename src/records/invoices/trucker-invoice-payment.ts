import { lazy } from '@core/reactive/lazy';
import { belongsTo, day, list, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';
import { compact, type Maybe } from '@lib/values/presence';

export interface PaymentLineItem {
  type: string;
  'quickbooks-id'?: Maybe<string | number>;
  amount: Numeric;
}

type LinkedLineItem = PaymentLineItem & { invoice?: RecordOf<'trucker-invoice'> };

/** A payment to a trucker, as the accounting system reports it. */
export class TruckerInvoicePayment extends record('trucker-invoice-payment', {
  paymentAmount: number,
  paymentDate: day,
  lineItems: list<PaymentLineItem>(),
  trucker: belongsTo('trucker'),
}) {
  lineItemsPaying(quickbooksId: Maybe<string>): PaymentLineItem[] {
    return this.lineItems.filter(
      (item) => item.type === 'trucker-invoices' && String(item['quickbooks-id']) === quickbooksId,
    );
  }

  /** The line items. Run `addInvoicesToLineItemsTask` to add their invoices. */
  get linkedLineItems(): readonly LinkedLineItem[] {
    const invoices = this.addInvoicesToLineItemsTask.lastValue ?? [];

    return this.lineItems.map((item) => ({
      ...item,
      invoice: invoices.find(({ quickbooksId }) => this.lineItemsPaying(quickbooksId)[0] === item),
    }));
  }

  @lazy get addInvoicesToLineItemsTask(): Task<readonly RecordOf<'trucker-invoice'>[]> {
    return task(this as TruckerInvoicePayment, function* (): Flow<readonly RecordOf<'trucker-invoice'>[]> {
      const ids = compact(this.lineItems.map((item) => item['quickbooks-id']));
      if (ids.length === 0) return [];

      const invoices = yield* this.use(QueryAll).perform('trucker-invoice', {
        filter: { 'quickbooks-id': ids.join(',') },
      });

      // Two branches may use the same id in their accounting systems, so this leaves out the invoices of other truckers.
      return invoices.filter(({ sellerId }) => !this.truckerId || sellerId === this.truckerId);
    });
  }
}
