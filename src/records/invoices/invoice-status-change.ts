import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class InvoiceStatusChange extends record(
  'invoice-status-change',
  { invoice: belongsTo('invoice', { polymorphic: true }) },
  { extends: StatusChange },
) {}
