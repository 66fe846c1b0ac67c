import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { batchInvoiceImportStatusOptions } from '@lib/hauling/batch-invoice-import-status-options';
import { CustomerTruckers } from '@records/customers/customer-truckers';
import { isQuantified } from '@records/invoice-batches/organization-invoices-batch-invoice';

export class BatchBroker extends lightCopy('invoice-batches.show', 'broker', ['companyName']) {}
export class BatchCustomer extends lightCopy('invoice-batches.show', 'customer', ['companyName']) {}
export class BatchTrucker extends lightCopy('invoice-batches.show', 'trucker', ['companyName']) {}
export class BatchUser extends lightCopy('invoice-batches.show', 'user', ['name']) {}
export class BatchTrailer extends lightCopy('invoice-batches.show', 'trailer', ['number']) {}
export class BatchTractor extends lightCopy('invoice-batches.show', 'tractor', ['number']) {}
export class BatchPlan extends lightCopy('invoice-batches.show', 'job-production-plan', [
  'jobNumber',
  'jobName',
]) {}

export class BatchTimeCard extends lightCopy('invoice-batches.show', 'time-card', [
  'jobProductionPlan',
  'driver',
  'trailer',
  'tractor',
]) {}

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
  /** Whom the batch's owner trades with: a customer pays the seller, and a branch is paid by the buyer or pays its trucker. */
  organizationFor(
    owner: string,
  ): RecordOf<
    'invoice-batches.show.customer' | 'invoice-batches.show.trucker' | 'invoice-batches.show.broker'
  > | null {
    return owner === 'customer' || this.isA('invoice-batches.show.trucker-invoice')
      ? this.seller
      : this.buyer;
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

  /** Whether its one customer has the trucker as its own. Nothing until that customer's truckers are known. */
  get isDirectTruckerInvoice(): boolean | undefined {
    if (!this.onlyCustomerId) return false;

    const links = this.use(CustomerTruckers).forCustomer(this.onlyCustomerId).value;
    return links?.some(({ truckerId }) => truckerId === this.sellerId);
  }
}

export class BatchEntryChange extends lightCopy(
  'invoice-batches.show',
  'organization-invoices-batch-invoice-status-change',
  ['status', 'comment', 'changedAt', 'changedBy'],
) {}

export class BatchEntry extends lightCopy(
  'invoice-batches.show',
  'organization-invoices-batch-invoice',
  [
    'invoiceAmount',
    'batchInvoiceRevision',
    'batchStatus',
    'invoice',
    'organizationInvoicesBatchInvoiceStatusChanges',
  ],
  {},
  { polymorphicTypes: ['invoice-batches.show.broker-invoice', 'invoice-batches.show.trucker-invoice'] },
) {
  get quantified(): boolean {
    return isQuantified(this.batchStatus);
  }

  /** Accounting would pay an invoice that no longer stands. */
  get isVoidedButCounted(): boolean {
    return this.quantified && this.invoice?.status === 'voided';
  }

  get newImportStatusOptions() {
    return batchInvoiceImportStatusOptions(this.batchStatus);
  }
}
