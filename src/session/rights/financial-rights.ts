import { Service } from '@core/services/service';
import { SessionUser } from '../user/session-user';

/** Who sees which side's costs in the organizations in view. */
export class FinancialRights extends Service {
  get canUserViewTruckerFinancials(): boolean {
    return this.use(SessionUser).canSeeRatesAsTruckerManager;
  }

  get canUserViewCustomerFinancials(): boolean {
    return this.use(SessionUser).isManagerOfCustomer;
  }
}
