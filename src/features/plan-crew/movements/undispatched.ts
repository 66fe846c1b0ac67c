import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import type { Movement } from './equipment-movement-requirement-form';

/** Returns true if the move can be deleted. Once its trip has a plan, a driver may count on it. */
export function canDelete(movement: Movement): boolean {
  return !movement.stopRequirements.some(({ stop }) => stop?.trip?.jobProductionPlan);
}

/** Reads moves again, and returns those that no lowboy was dispatched for meanwhile. */
export function* undispatched(moves: readonly Movement[]): Flow<Movement[]> {
  const [first] = moves;
  if (!first) return [];

  return yield* recheck(first, asShown(moves), {
    noun: 'move',
    load: (ids) =>
      first.use(QueryAll).byIds('equipment-movement-requirement', ids, {
        include: 'stop-requirements.stop.trip.job-production-plan',
      }),
    whyNot: (move) => !canDelete(move) && 'on a trip that was dispatched',
  });
}
