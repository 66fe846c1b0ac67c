import { useService } from '@core/services/use-service';
import { FinancialRights } from '@session/rights/financial-rights';

/** Only the branch's own people see what its work really earned and cost. */
export function useAllowFinancials(): boolean {
  return useService(FinancialRights).canUserViewProjectFinancials;
}
