import { Service } from '@core/services/service';
import { SessionUser } from '../user/session-user';

/**
 * Decides who sees which amounts in the organizations in view. Every screen, total, export and print must ask here. Otherwise a
 * customer or a trucker could learn the branch's margin.
 */
export class FinancialRights extends Service {
  private readonly user = this.use(SessionUser);

  /** The amounts that a customer is charged and guaranteed. */
  get canUserViewCustomerFinancials(): boolean {
    return this.user.isManagerOfCustomer;
  }

  /** The amounts that a trucker is paid and guaranteed for its own work. */
  get canUserViewTruckerPay(): boolean {
    return this.user.isManagerOfTrucker;
  }

  /** The cost of trucking in agreements and reports. Each trucker chooses which of its managers see it. */
  get canUserViewTruckerFinancials(): boolean {
    return this.user.canSeeRatesAsTruckerManager;
  }

  /** The real earnings and costs of the branch's projects and plans. */
  get canUserViewProjectFinancials(): boolean {
    return this.user.isMemberOfBranch;
  }
}
