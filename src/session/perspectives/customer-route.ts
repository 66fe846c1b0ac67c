import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { pageTitle } from '../layout/title-bar';
import { CUSTOMER } from '../navigation/perspectives';
import { BranchOrganizationRoute } from './branch-organization-route';
import type { InView } from './organization-route';

type Customer = RecordOf<'customer'>;

export class CustomerRoute extends BranchOrganizationRoute<Customer> {
  override behaviours = [pageTitle(() => this.navHierarchy.customer?.companyName)];

  protected readonly kind = 'customer';

  get id(): string {
    return this.param('customer_id');
  }

  /** The companies chosen in the time card report count for one visit. Otherwise, the next report would leave out the others. */
  override deactivate(): void {
    super.deactivate();
    this.router.routeFor(`${CUSTOMER}.invoices.time-card-report`)?.screen?.resetQuery('selectedEntityIds');
  }

  protected *load(): Flow<Customer> {
    return yield* this.store.find('customer', this.id, {
      reload: true,
      include: 'default-operations-contact,default-financial-contact,default-contractor,customer-setting',
      meta: { customer: 'trucker_options' },
    });
  }

  protected publish({ id, organization, membership }: InView<Customer>): void {
    this.navHierarchy.customerId = id;
    this.navHierarchy.customer = organization;
    this.sessionUser.membershipForCustomer = membership;
  }
}
