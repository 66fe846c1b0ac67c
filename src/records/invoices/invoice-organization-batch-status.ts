import { lazy } from '@core/reactive/lazy';
import { belongsTo, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import { record } from '@data/records/record';
import { foundById } from '../reference/found-by-id';

/** An invoice's status in one organization's batches. The server sends the batch's id as an attribute, not as a relationship. */
export class InvoiceOrganizationBatchStatus extends record('invoice-organization-batch-status', {
  batchStatus: string,
  invoiceStatus: string,
  organizationInvoicesBatchId: number,
  organizationInvoicesBatchInvoiceId: number,
  invoice: belongsTo('invoice', { polymorphic: true }),
}) {
  get organizationInvoicesBatch(): RecordOf<'organization-invoices-batch'> | undefined {
    return this.batchTask.value;
  }

  get organizationInvoicesBatchInvoice(): RecordOf<'organization-invoices-batch-invoice'> | undefined {
    return this.batchInvoiceTask.value;
  }

  @lazy get batchTask(): ComputedTask<RecordOf<'organization-invoices-batch'> | undefined> {
    return foundById(this, 'organization-invoices-batch', () => this.organizationInvoicesBatchId);
  }

  @lazy get batchInvoiceTask(): ComputedTask<RecordOf<'organization-invoices-batch-invoice'> | undefined> {
    return foundById(
      this,
      'organization-invoices-batch-invoice',
      () => this.organizationInvoicesBatchInvoiceId,
    );
  }
}
