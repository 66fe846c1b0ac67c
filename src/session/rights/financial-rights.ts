import { Service } from '@core/services/service';
import { SessionUser } from '../user/session-user';

/**
 * Who sees which amounts, in the organizations in view. Every screen, total, export and print asks here, so that the branch
 * keeps its margin to itself.
 */
export class FinancialRights extends Service {
  private readonly user = this.use(SessionUser);

  /** What a customer is charged and guaranteed. */
  get canUserViewCustomerFinancials(): boolean {
    return this.user.isManagerOfCustomer;
  }

  /** What a trucker is paid and guaranteed for its own work. */
  get canUserViewTruckerPay(): boolean {
    return this.user.isManagerOfTrucker;
  }

  /** What trucking costs, in agreements and in reports. A trucker chooses which of its managers see that. */
  get canUserViewTruckerFinancials(): boolean {
    return this.user.canSeeRatesAsTruckerManager;
  }

  /** What projects and their plans really earn and cost the branch. */
  get canUserViewProjectFinancials(): boolean {
    return this.user.isMemberOfBranch;
  }
}
