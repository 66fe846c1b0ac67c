import { lazy } from '@core/reactive/lazy';
import { belongsTo, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class OrganizationInvoicesBatchAction extends record(
  'organization-invoices-batch-action',
  {
    comment: string,
    organizationInvoicesBatch: belongsTo('organization-invoices-batch'),
  },
  { abstract: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ organizationInvoicesBatch: validates.presence() }));
  }
}

/** Saving one marks a batch as processed. */
export class OrganizationInvoicesBatchProcesses extends record(
  'organization-invoices-batch-processes',
  {},
  { extends: OrganizationInvoicesBatchAction },
) {}
