import { belongsTo, dateTime, day, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class ActionItemTrackerUpdateRequest extends record('action-item-tracker-update-request', {
  requestNote: string,
  dueOn: day,
  updateNote: string,
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),
  actionItemTracker: belongsTo('action-item-tracker', { sync: true }),
  requestedBy: belongsTo('user', { sync: true }),
  requestedFrom: belongsTo('user', { sync: true }),
}) {
  get isFulfilled(): boolean {
    return Boolean(this.updateNote);
  }
}
