import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';
import { sortBy } from '@lib/lists/sort-by';

interface Lineup extends BaseModel {
  readonly lineupJobProductionPlans: readonly unknown[];
}

/**
 * Two people may each make a customer's first lineup of a day in the same instant. Both then go on with the older one, and the other
 * goes, unless somebody has put a plan on it already. `loadFitting` reads the lineups that would have done.
 */
export function* withoutTwin<L extends Lineup>(made: L, loadFitting: () => Flow<readonly L[]>): Flow<L> {
  const [oldest = made] = sortBy(yield* loadFitting(), ({ id }) => Number(id));
  if (oldest === made) return made;

  yield* made.reload({ include: 'lineup-job-production-plans' });
  if (made.lineupJobProductionPlans.length === 0) yield* settled(made.destroyRecord());
  return oldest;
}
