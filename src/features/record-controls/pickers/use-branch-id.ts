import { useService } from '@core/services/use-service';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export interface InBranch {
  /** The branch whose records are offered. By default, it is the branch in view. */
  branchId?: Maybe<string>;
}

export function useBranchId({ branchId }: InBranch): Maybe<string> {
  const inView = useService(NavHierarchy).branchId;

  return branchId ?? inView;
}
