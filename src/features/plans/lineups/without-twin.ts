import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';
import { sortBy } from '@lib/lists/sort-by';

interface Lineup extends BaseModel {
  readonly lineupJobProductionPlans: readonly unknown[];
}

/**
 * Call after you have made a lineup, and use the one that this returns. Two people may make a customer's first lineup of a day
 * at the same time. Both then use the older one, and the newer one is deleted if it has no plans. `loadFitting` loads the
 * lineups that the plan fits.
 */
export function* withoutTwin<L extends Lineup>(made: L, loadFitting: () => Flow<readonly L[]>): Flow<L> {
  const [oldest = made] = sortBy(yield* loadFitting(), ({ id }) => Number(id));
  if (oldest === made) return made;

  yield* made.reload({ include: 'lineup-job-production-plans' });
  if (made.lineupJobProductionPlans.length === 0) yield* settled(made.destroyRecord());
  return oldest;
}
