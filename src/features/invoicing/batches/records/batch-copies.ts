import type { RecordOf } from '@core/store/record-types';
import { lightCopies, lightCopy } from '@data/records/record';
import { batchInvoiceImportStatusOptions } from '@lib/hauling/batch-invoice-import-status-options';
import { CustomerTruckers } from '@records/customers/customer-truckers';
import { isQuantified } from '@records/invoice-batches/organization-invoices-batch-invoice';

export class BatchInvoice extends lightCopy(
  'invoice-batches.show',
  'invoice',
  ['status', 'invoiceDate', 'totalAmount', 'timeCards', 'buyer', 'seller'],
  {},
  {
    polymorphicTypes: [
      'invoice-batches.show.broker',
      'invoice-batches.show.customer',
      'invoice-batches.show.trucker',
    ],
  },
) {
  /**
   * Returns the other side of the invoice. For a customer that is the seller. For a branch it is the customer who pays it, or the
   * trucker that it pays.
   */
  organizationFor(
    owner: string,
  ): RecordOf<
    'invoice-batches.show.customer' | 'invoice-batches.show.trucker' | 'invoice-batches.show.broker'
  > | null {
    return owner === 'customer' || this.isA('invoice-batches.show.trucker-invoice')
      ? this.seller
      : this.buyer;
  }

  get invoiceOrganization() {
    return this.organizationFor('broker');
  }
}

export class BatchBrokerInvoice extends lightCopy(
  'invoice-batches.show',
  'broker-invoice',
  [],
  {},
  { extends: BatchInvoice },
) {}

export class BatchTruckerInvoice extends lightCopy(
  'invoice-batches.show',
  'trucker-invoice',
  ['customerIds'],
  {},
  { extends: BatchInvoice },
) {
  get onlyCustomerId(): string | undefined {
    const [customer, ...others] = this.customerIds;
    return customer && others.length === 0 ? String(customer) : undefined;
  }

  /** Whether the customer has hired this trucker itself. Undefined until the customer's truckers are loaded. */
  get isDirectTruckerInvoice(): boolean | undefined {
    if (!this.onlyCustomerId) return false;

    const links = this.use(CustomerTruckers).forCustomer(this.onlyCustomerId).value;
    return links?.some(({ truckerId }) => truckerId === this.sellerId);
  }
}

export class BatchEntry extends lightCopy(
  'invoice-batches.show',
  'organization-invoices-batch-invoice',
  [
    'invoiceAmount',
    'batchInvoiceRevision',
    'batchStatus',
    'organizationInvoicesBatch',
    'invoice',
    'organizationInvoicesBatchInvoiceStatusChanges',
  ],
  {},
  { polymorphicTypes: ['invoice-batches.show.broker-invoice', 'invoice-batches.show.trucker-invoice'] },
) {
  get quantified(): boolean {
    return isQuantified(this.batchStatus);
  }

  /** The invoice's total, if it is no longer the amount with which the invoice was batched. */
  get changedTotal(): number | undefined {
    const total = this.invoice?.totalAmount;
    return total != null && total !== this.invoiceAmount ? total : undefined;
  }

  /** Why accounting would get a wrong amount for this invoice. It gets none for a skipped one. */
  get concern(): 'voided' | 'repriced' | undefined {
    if (!this.quantified) return undefined;
    if (this.invoice?.status === 'voided') return 'voided';
    return this.changedTotal === undefined ? undefined : 'repriced';
  }

  get newImportStatusOptions() {
    return batchInvoiceImportStatusOptions(this.batchStatus);
  }
}

export const PlainCopies = lightCopies('invoice-batches.show', {
  broker: ['companyName'],
  customer: ['companyName'],
  trucker: ['companyName'],
  user: ['name'],
  trailer: ['number'],
  tractor: ['number'],
  'job-production-plan': ['jobNumber', 'jobName'],
  'time-card': ['jobProductionPlan', 'driver', 'trailer', 'tractor'],
  'organization-invoices-batch': ['invoices'],
  'organization-invoices-batch-invoice-status-change': ['status', 'comment', 'changedAt', 'changedBy'],
});
