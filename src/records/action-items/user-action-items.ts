import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { computedStatus } from './computed-status';

/** The light copy behind a user's own list of action items. */
export class UserActionItem extends lightCopy(
  'user-action-items',
  'action-item',
  ['title', 'status', 'kind', 'dueOn', 'createdAt'],
  { responsiblePerson: belongsTo('user', { sync: true }) },
) {
  get computedStatus(): string {
    return computedStatus(this, this.use(DateTimeFormatter).today());
  }
}

export class UserActionItemUser extends lightCopy('user-action-items', 'user') {}
