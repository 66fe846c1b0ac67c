import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import type { PlanNeed } from './equipment-movement-requirement-form';

/** Those of a plan's machines that no colleague has planned to move meanwhile, or they would be fetched twice. */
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
