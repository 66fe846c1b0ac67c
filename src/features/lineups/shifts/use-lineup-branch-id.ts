import { useService } from '@core/services/use-service';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';

/** Returns the branch in view, if the user may work on its lineups or on those of the customer in view. */
export function useLineupBranchId(): string | undefined {
  const user = useService(SessionUser);
  const { branchId } = useService(NavHierarchy);

  return branchId && (user.isMemberOfBranch || user.isManagerOfCustomer) ? branchId : undefined;
}
