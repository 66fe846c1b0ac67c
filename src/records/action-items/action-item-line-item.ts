import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { record } from '@data/records/record';

/** A line of an action item's checklist. */
export class ActionItemLineItem extends record('action-item-line-item', {
  title: string,
  status: string<'open' | 'closed'>(),
  createdAt: dateTime({ readOnly: true }),
  responsiblePerson: belongsTo('user', { sync: true }),
  actionItem: belongsTo('action-item', { sync: true }),
}) {
  get isCompleted(): boolean {
    return this.status === 'closed';
  }

  /** If the server refuses the change, the item returns to its saved status. */
  @lazy get toggleStatus(): Task<void, []> {
    return task(this as ActionItemLineItem, { policy: 'enqueue' }, function* (): Flow {
      yield* saveValues(this, { status: this.status === 'open' ? 'closed' : 'open' });
    });
  }
}
