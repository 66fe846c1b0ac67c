import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class TenderStatusChange extends record('tender-status-change', {
  status: string,
  comment: string,
  changedAt: dateTime,
  changedBy: belongsTo('user'),
  tender: belongsTo('tender', { polymorphic: true, inverse: 'tenderStatusChanges' }),
}) {}
