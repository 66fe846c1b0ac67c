import type { Flow } from '@core/tasks/run';
import type { Store } from '@data/store/store';
import type { CrewType } from './crew-type';

/** Asks the server whether a laborer or a machine is free during that time: neither booked nor absent. */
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
