import { lazy } from '@core/reactive/lazy';
import { day, list, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { record } from '@data/records/record';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { CustomerTruckers } from '../customers/customer-truckers';
import { Invoice } from './invoice';
import type { PaymentLineItem } from './trucker-invoice-payment';

/** A payment, and those of its line items that belong to one invoice. A payment can cover several invoices. */
export interface InvoicePayment {
  payment: RecordOf<'trucker-invoice-payment'>;
  filteredLineItems: readonly PaymentLineItem[];
}

/** A trucker's invoice to its branch. */
export class TruckerInvoice extends record(
  'trucker-invoice',
  {
    brokerAmount: number({ readOnly: true }),
    quickbooksId: string({ readOnly: true }),
    expectedPaymentDate: day({ readOnly: true }),
    /** The customers for whom the trucker did the work. */
    customerIds: list<number | string>({ readOnly: true }),
  },
  { extends: Invoice },
) {
  get broker(): RecordOf<'broker'> | null {
    return this.buyer?.isA('broker') ? this.buyer : null;
  }

  get trucker(): RecordOf<'trucker'> | null {
    return this.seller?.isA('trucker') ? this.seller : null;
  }

  get truckerId() {
    return this.sellerId;
  }

  /**
   * Whether the customer has hired the trucker itself. False if the invoice is for several customers, and undefined until the
   * customer's truckers are loaded.
   */
  get isDirectTruckerInvoice(): boolean | undefined {
    return this.isDirectTask.value;
  }

  @lazy get isDirectTask(): ComputedTask<boolean> {
    return computedTask(
      this as TruckerInvoice,
      () => ({ truckerId: this.truckerId, customerIds: this.customerIds }),
      function* ({ truckerId, customerIds }): Flow<boolean> {
        const [customerId, ...others] = customerIds;
        if (!truckerId || !customerId || others.length > 0) return false;

        const { getIsCustomerTruckerTask } = this.use(CustomerTruckers);
        return (yield* getIsCustomerTruckerTask.perform(String(customerId), truckerId)) ?? false;
      },
    );
  }

  get payments(): readonly InvoicePayment[] | undefined {
    return this.paymentsTask.value;
  }

  /** Undefined until the payments are loaded. */
  get remainingDue(): number | undefined {
    return this.payments && this.dueAfter(this.payments.map(({ payment }) => payment));
  }

  /**
   * Returns the amount that is still to be paid after these payments. It is negative if too much was paid, such as for an invoice
   * that was then voided.
   */
  dueAfter(payments: readonly RecordOf<'trucker-invoice-payment'>[]): number {
    const paid = payments.flatMap((payment) => payment.lineItemsPaying(this.quickbooksId));
    const owed = this.status === 'voided' ? 0 : (this.totalAmount ?? 0);

    return roundTo(owed - sumBy(paid, ({ amount }) => toNumber(amount)), 2);
  }

  @lazy get paymentsTask(): ComputedTask<readonly InvoicePayment[]> {
    return computedTask(
      this as TruckerInvoice,
      () => [this.quickbooksId, this.truckerId],
      function* ([quickbooksId, trucker]): Flow<InvoicePayment[]> {
        if (!quickbooksId || !trucker) return [];

        const payments = yield* this.use(QueryAll).perform('trucker-invoice-payment', {
          filter: { trucker },
        });

        return payments
          .map((payment) => ({ payment, filteredLineItems: payment.lineItemsPaying(quickbooksId) }))
          .filter(({ filteredLineItems }) => filteredLineItems.length > 0);
      },
    );
  }
}
