import type { Flow } from '@core/tasks/run';
import type { Store } from '@data/store/store';

/** Whether the server finds a laborer or a machine neither booked nor away in that time. */
export function* isAvailableBetween(
  store: Store,
  type: 'laborer' | 'equipment',
  id: string,
  start: Date,
  end: Date,
): Flow<boolean> {
  const free = yield* store.query(type, {
    filter: { id, 'available-between': `${start.toISOString()}|${end.toISOString()}` },
  });

  return free.length > 0;
}
