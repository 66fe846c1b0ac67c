import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { pageTitle } from '../layout/title-bar';
import { findCustomerTrucker } from '../rights/find-customer-trucker';
import { BranchOrganizationRoute } from './branch-organization-route';
import type { InView } from './organization-route';

type Trucker = RecordOf<'trucker'>;

/** This route also admits the managers of customers that work with the trucker. */
export class TruckerRoute extends BranchOrganizationRoute<Trucker> {
  override behaviours = [pageTitle(() => this.navHierarchy.trucker?.companyName)];

  protected readonly kind = 'trucker';

  get id(): string {
    return this.param('trucker_id');
  }

  protected override get stored(): Trucker | undefined {
    return this.store.peek('trucker', this.id);
  }

  protected override get hasStanding(): boolean {
    return this.isSessionUserMember || this.sessionUser.isManagerOfTruckerCustomerTrucker;
  }

  protected override *findStanding(): Flow {
    yield* this.findMembership();
    this.setLink(yield* this.findLinkOfManagedCustomer());
  }

  protected *load(): Flow<Trucker> {
    return yield* this.store.find('trucker', this.id, {
      reload: true,
      include:
        'broker,default-operations-contact,default-financial-contact,trucker-referral,trucker-referral.user',
    });
  }

  protected publish({ id, organization, membership }: InView<Trucker>): void {
    if (id !== this.navHierarchy.truckerId) this.setLink(undefined);

    this.navHierarchy.truckerId = id;
    this.navHierarchy.trucker = organization;
    this.sessionUser.membershipForTrucker = membership;
  }

  private *findLinkOfManagedCustomer(): Flow<RecordOf<'customer-trucker'> | undefined> {
    const managed = yield* this.use(QueryAll).perform('customer-membership', {
      filter: { user: this.sessionUser.userId, kind: 'manager' },
      include: 'organization',
    });

    return yield* findCustomerTrucker(this.store, managed, this.id);
  }

  private setLink(link: RecordOf<'customer-trucker'> | undefined): void {
    this.sessionUser.isManagerOfTruckerCustomerTrucker = link !== undefined;
    this.navHierarchy.truckerCustomer = this.store.peek('customer', link?.customerId) ?? null;
  }
}
