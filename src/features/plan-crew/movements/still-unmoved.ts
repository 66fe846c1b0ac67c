import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import type { PlanNeed } from './equipment-movement-requirement-form';

/** Returns the machines for which no colleague has planned a move meanwhile. Otherwise two lowboys would come for one machine. */
export function stillUnmoved(
  owner: Pick<Owner, 'use'>,
  needs: readonly PlanNeed[],
  way: 'inbound' | 'outbound',
): Flow<PlanNeed[]> {
  const include = `${way}-movement-requirement`;

  return recheck(owner, asShown(needs), {
    noun: 'machine',
    load: (ids) => owner.use(QueryAll).byIds('equipment-requirement', ids, { include }),
    whyNot: (need) => !!need[`${way}MovementRequirementId`] && 'planned to be moved',
  });
}
