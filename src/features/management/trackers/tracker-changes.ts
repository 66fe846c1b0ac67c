import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';

export type ActionItem = RecordOf<'action-item'>;
type Tracker = RecordOf<'action-item-tracker'>;

const INCLUDES = 'dev-assignee,customer-success-assignee,action-item,update-requests';

/**
 * Saves changes of trackers one after another, even if the user leaves the page. The first change of an item creates its tracker.
 */
export class TrackerChanges extends Service {
  readonly updateTask = task(
    this,
    { policy: 'enqueue' },
    function* (item: ActionItem, values: WritableValues<Tracker>): Flow<Tracker> {
      // A colleague may have created the tracker since the page was loaded. A second one would replace it.
      const saved = item.tracker ?? (yield* orIfRefused(item.reloadRelationship('tracker'), null));
      const tracker = saved ?? this.use(Store).create('action-item-tracker', { actionItem: item });

      // Saves a new tracker first, because only a saved one can move.
      if (tracker.isNew && 'priorityPosition' in values) yield* saveValues(tracker);

      return yield* saveValues(tracker, values, { include: INCLUDES });
    },
  );
}

/** Returns the rank right after the target. A tracker that moves down leaves a gap, so the target itself moves up by one. */
export function rankAfter(own: number, target: number): number {
  return own > target ? target + 1 : target;
}
