import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { scopedPerspective } from '@session/perspectives/scoped-perspective';
import type { Party } from '../parties';

/** Loads the branch's active customers, or its truckers if the party is a trucker. */
export function useOrganizationsLike(party: Party) {
  const queryAll = useService(QueryAll);
  const { branchId } = useService(NavHierarchy);
  const type = scopedPerspective(party).isCustomerPerspective ? 'customer-lite' : 'trucker-lite';

  return useComputedTask([type, branchId] as const, ([model, broker]) =>
    queryAll.perform(model, { filter: { 'is-active': true, broker }, sort: 'company-name' }),
  );
}
