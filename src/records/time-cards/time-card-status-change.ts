import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class TimeCardStatusChange extends record(
  'time-card-status-change',
  { timeCard: belongsTo('time-card') },
  { extends: StatusChange },
) {}
