import { belongsTo, dateTime, hasMany, json, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { batchInvoiceImportStatusOptions } from '@lib/hauling/batch-invoice-import-status-options';
import type { Maybe } from '@lib/values/presence';

/** The import statuses that count towards a batch's total. */
const QUANTIFIED_STATUSES = new Set<Maybe<string>>(['processing', 'processed', 'failed', 'failing']);

export const isQuantified = (importStatus: Maybe<string>) => QUANTIFIED_STATUSES.has(importStatus);

/** An invoice in a batch, with the status of its import into the accounting system. */
export class OrganizationInvoicesBatchInvoice extends record('organization-invoices-batch-invoice', {
  status: string,
  batchStatus: string({ alias: 'importStatus' }),
  invoiceAmount: number,
  batchInvoiceRevision: json,
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),
  invoice: belongsTo('invoice', { polymorphic: true }),
  organizationInvoicesBatch: belongsTo('organization-invoices-batch'),
  organizationInvoicesBatchInvoiceStatusChanges: hasMany(
    'organization-invoices-batch-invoice-status-change',
    { inverse: 'organizationInvoicesBatchInvoice', readOnly: true },
  ),
}) {
  get quantified(): boolean {
    return isQuantified(this.importStatus);
  }

  get newImportStatusOptions() {
    return batchInvoiceImportStatusOptions(this.importStatus);
  }

  get organization(): RecordOf<'organization'> | null {
    return this.organizationInvoicesBatch?.organization ?? null;
  }

  get isOrganizationBroker(): boolean {
    return this.organizationInvoicesBatch?.organizationModelName === 'broker';
  }

  get isOrganizationCustomer(): boolean {
    return this.organizationInvoicesBatch?.organizationModelName === 'customer';
  }

  get isOrganizationTrucker(): boolean {
    return this.organizationInvoicesBatch?.organizationModelName === 'trucker';
  }

  /** The status changes of the invoice in this batch, followed by those of the batch. */
  get mergedStatusChanges(): RecordOf<'status-change'>[] {
    return [
      ...this.organizationInvoicesBatchInvoiceStatusChanges,
      ...(this.organizationInvoicesBatch?.organizationInvoicesBatchStatusChanges ?? []),
    ];
  }
}
