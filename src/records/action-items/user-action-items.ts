import { belongsTo } from '@core/store/fields';
import { view } from '@data/records/record';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { computedStatus } from './computed-status';

/** The light copy behind a user's own list of action items. */
export class UserActionItem extends view(
  'user-action-items',
  'action-item',
  ['title', 'status', 'kind', 'dueOn', 'createdAt'],
  { responsiblePerson: belongsTo('user', { sync: true }) },
) {
  get computedStatus(): string {
    return computedStatus(this, this.use(DateTimeFormatter).today());
  }
}

export class UserActionItemUser extends view('user-action-items', 'user') {}
