import { lazy } from '@core/reactive/lazy';
import { belongsTo, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

/** Changes the import status of an invoice in a batch when it is saved. There is a subtype for each change. */
export class OrganizationInvoicesBatchInvoiceAction extends record(
  'organization-invoices-batch-invoice-action',
  {
    comment: string,
    organizationInvoicesBatchInvoice: belongsTo('organization-invoices-batch-invoice'),
  },
  { abstract: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ organizationInvoicesBatchInvoice: validates.presence() }));
  }
}

export class OrganizationInvoicesBatchInvoiceBatching extends record(
  'organization-invoices-batch-invoice-batching',
  {},
  { extends: OrganizationInvoicesBatchInvoiceAction },
) {}

export class OrganizationInvoicesBatchInvoiceFailure extends record(
  'organization-invoices-batch-invoice-failure',
  {},
  { extends: OrganizationInvoicesBatchInvoiceAction },
) {}

export class OrganizationInvoicesBatchInvoiceUnbatching extends record(
  'organization-invoices-batch-invoice-unbatching',
  {},
  { extends: OrganizationInvoicesBatchInvoiceAction },
) {}

const ACTION_TYPES = {
  failed: 'organization-invoices-batch-invoice-failure',
  skipping: 'organization-invoices-batch-invoice-unbatching',
  processing: 'organization-invoices-batch-invoice-batching',
} as const;

export function getBatchInvoiceActionModelNameFromNewStatus(status: Maybe<string>) {
  return lookUp(ACTION_TYPES, status);
}
