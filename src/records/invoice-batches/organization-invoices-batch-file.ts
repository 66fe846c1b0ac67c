import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterFileFields } from '../ticket-exports/formatter-export-fields';

/** The file that a formatter has made from a batch. */
export class OrganizationInvoicesBatchFile extends record('organization-invoices-batch-file', {
  refreshInvoiceRevisions: boolean({ default: false }),
  organizationInvoicesBatch: belongsTo('organization-invoices-batch'),
  isOrganizationInvoicesBatchFileExportSuccessful: boolean({ clientOnly: true }),
  isBrontalTkBatchFileExportSuccessful: boolean({ clientOnly: true }),
  ...formatterFileFields,
  createdBy: belongsTo('user', { readOnly: true }),
}) {}
