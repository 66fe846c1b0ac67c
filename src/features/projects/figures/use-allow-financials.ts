import { useService } from '@core/services/use-service';
import { FinancialRights } from '@session/rights/financial-rights';

/** Returns true if the user may see what the work really earned and cost. Only members of the branch may. */
export function useAllowFinancials(): boolean {
  return useService(FinancialRights).canUserViewProjectFinancials;
}
