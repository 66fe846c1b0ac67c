import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class OrganizationInvoicesBatchStatusChange extends record(
  'organization-invoices-batch-status-change',
  { organizationInvoicesBatch: belongsTo('organization-invoices-batch') },
  { extends: StatusChange },
) {}
