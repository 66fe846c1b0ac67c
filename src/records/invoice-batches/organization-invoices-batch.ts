import { belongsTo, dateTime, hasMany, list, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export const INVOICES_BATCH_STATUSES = ['processed', 'not_processed'] as const;

/** A number of invoices that an organization passes to its accounting system together. */
export class OrganizationInvoicesBatch extends record('organization-invoices-batch', {
  status: string<(typeof INVOICES_BATCH_STATUSES)[number]>({ default: 'not_processed' }),
  invoiceTypes: list<string>({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
  organization: belongsTo('organization', { polymorphic: true }),
  invoices: hasMany('invoice'),

  organizationInvoicesBatchInvoices: hasMany('organization-invoices-batch-invoice', {
    inverse: 'organizationInvoicesBatch',
    readOnly: true,
  }),
  organizationInvoicesBatchFiles: hasMany('organization-invoices-batch-file', {
    inverse: 'organizationInvoicesBatch',
    readOnly: true,
  }),
  organizationInvoicesBatchStatusChanges: hasMany('organization-invoices-batch-status-change', {
    inverse: 'organizationInvoicesBatch',
    readOnly: true,
  }),
}) {
  get customer(): RecordOf<'customer'> | null {
    return this.organization?.isA('customer') ? this.organization : null;
  }

  get customerId(): string | null {
    return this.organizationModelName === 'customer' ? this.organizationId : null;
  }

  /** The kinds of invoices in the batch, such as "Trucker". */
  get formattedInvoiceTypes(): string {
    return this.invoiceTypes.map((type) => type.replace('Invoice', '')).join(',');
  }

  /** The invoices that count. A skipped invoice does not. */
  get organizationInvoicesBatchInvoicesQuantified(): RecordOf<'organization-invoices-batch-invoice'>[] {
    return this.organizationInvoicesBatchInvoices.filter(({ quantified }) => quantified);
  }

  get organizationInvoicesBatchInvoicesQuantifiedInvoiceAmount(): Maybe<number>[] {
    return this.organizationInvoicesBatchInvoicesQuantified.map(({ invoiceAmount }) => invoiceAmount);
  }

  get organizationInvoicesBatchInvoicesTotal(): number {
    return sumBy(this.organizationInvoicesBatchInvoicesQuantifiedInvoiceAmount, (amount) => amount);
  }

  /** Also the new files of colleagues that only the bell has loaded, because it leaves out their status. */
  get processingFiles(): RecordOf<'organization-invoices-batch-file'>[] {
    return this.organizationInvoicesBatchFiles.filter(
      ({ isNew, status }) => status === 'processing' || (!isNew && !status),
    );
  }
}
