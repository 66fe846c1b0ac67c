import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';

/** Only the branch's own people see what its work really earned and cost. */
export function useAllowFinancials(): boolean {
  const { isAdmin, isMemberOfBranch } = useService(SessionUser);

  return isAdmin || isMemberOfBranch;
}
