import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

export const trackers = resource('action-item-trackers', {
  required: ['action-item', 'status'],
  dependents: ['update-requests'],
  onCreate: rank,
  onUpdate: rank,
});

export const updateRequests = resource('action-item-tracker-update-requests', {
  required: ['action-item-tracker', 'due-on', 'requested-by', 'requested-from'],
});

/** Moves the tracker to its `priority-position`, or a new one to the end. Then numbers all trackers from 1. */
export function rank(tracker: Row): void {
  const ranked = tracker.db
    .all('action-item-trackers')
    .filter((other) => other !== tracker)
    .toSorted((one, other) => one.number('priority-index') - other.number('priority-index'));

  const own = tracker.number('priority-index') || ranked.length + 1;
  const asked = tracker.get('priority-position') ?? own;
  const place = asked === 'up' ? own - 1 : asked === 'down' ? own + 1 : Number(asked);

  ranked.splice(Math.max(place - 1, 0), 0, tracker);
  for (const [index, each] of ranked.entries()) {
    each.set({ priority: (index + 1) * 100, 'priority-index': index + 1, 'priority-position': null });
  }
}
