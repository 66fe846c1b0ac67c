import { belongsTo, boolean, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A batch put through a formatter. It is "processing" until the server has made the file. */
export class OrganizationInvoicesBatchFile extends record('organization-invoices-batch-file', {
  refreshInvoiceRevisions: boolean({ default: false }),
  organizationInvoicesBatch: belongsTo('organization-invoices-batch'),
  organizationFormatter: belongsTo('organization-formatter'),

  status: string({ readOnly: true }),
  body: json<string>({ readOnly: true }),
  fileName: string({ readOnly: true }),
  mimeType: string({ readOnly: true }),
  formatterErrorsDetails: json({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {}
