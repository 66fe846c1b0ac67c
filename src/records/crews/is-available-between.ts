import type { Flow } from '@core/tasks/run';
import type { Store } from '@data/store/store';
import type { CrewType } from './crew-type';

/** Whether the server finds a laborer or a machine neither booked nor away in that time. */
export function* isAvailableBetween(
  store: Store,
  crewType: CrewType,
  id: string,
  start: Date,
  end: Date,
): Flow<boolean> {
  const free = yield* store.query(crewType === 'labor' ? 'laborer' : 'equipment', {
    filter: { id, 'available-between': `${start.toISOString()}|${end.toISOString()}` },
  });

  return free.length > 0;
}
