import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class OrganizationInvoicesBatchInvoiceStatusChange extends record(
  'organization-invoices-batch-invoice-status-change',
  { organizationInvoicesBatchInvoice: belongsTo('organization-invoices-batch-invoice') },
  { extends: StatusChange },
) {}
