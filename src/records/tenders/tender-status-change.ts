import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class TenderStatusChange extends record(
  'tender-status-change',
  { tender: belongsTo('tender', { polymorphic: true, inverse: 'tenderStatusChanges' }) },
  { extends: StatusChange },
) {}
