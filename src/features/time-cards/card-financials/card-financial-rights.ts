import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { type Maybe, compact } from '@lib/values/presence';
import { CustomerTruckers } from '@records/customers/customer-truckers';
import type { TimeCard } from '@records/time-cards/time-card';
import { SessionUser } from '@session/user/session-user';
import type { FinancialPerspective } from './quantity-lines';

/** A card, or a light copy of one. */
type Parties = Pick<TimeCard, 'customerId' | 'truckerId' | 'driverId' | 'isManagementService'>;

const BOTH: readonly FinancialPerspective[] = ['customer', 'trucker'];

/** Decides which side's amounts of a card the user may see. Only memberships in the organizations in view count. */
export class CardFinancialRights extends Service {
  private readonly user = this.use(SessionUser);

  /** The sides of this card that a page of this perspective shows to the user. */
  *visiblePerspectives(
    card: Parties,
    routePerspective?: Maybe<FinancialPerspective | 'broker'>,
  ): Flow<FinancialPerspective[]> {
    const visible: FinancialPerspective[] = [];

    for (const side of this.perspectiveList(routePerspective))
      if (yield* this.canView(card, side)) visible.push(side);

    return visible;
  }

  *canViewBoth(card: Parties): Flow<boolean> {
    const { isMemberOfBranch, isManagerMemberOfCustomer } = this.user;
    const { customerId, truckerId } = card;

    if (isMemberOfBranch) return true;
    if (!isManagerMemberOfCustomer) return false;
    if (card.isManagementService) return true;

    return Boolean(
      customerId &&
      truckerId &&
      (yield* this.use(CustomerTruckers).getIsCustomerTruckerTask.perform(customerId, truckerId)),
    );
  }

  *canView(card: Parties, perspective: FinancialPerspective): Flow<boolean> {
    const { user } = this;

    if (yield* this.canViewBoth(card)) return true;
    if (perspective === 'customer') return user.isManagerMemberOfCustomer;

    return (
      user.isManagerMemberOfTrucker ||
      user.isManagerOfTruckerCustomerTrucker ||
      (yield* this.managesDriverOf(card))
    );
  }

  private perspectiveList(
    routePerspective: Maybe<FinancialPerspective | 'broker'>,
  ): readonly FinancialPerspective[] {
    const { isMemberOfBranch, isManagerMemberOfCustomer } = this.user;

    if (routePerspective === 'broker' || isManagerMemberOfCustomer || isMemberOfBranch) return BOTH;

    return compact([routePerspective]);
  }

  private *managesDriverOf({ truckerId, driverId }: Parties): Flow<boolean> {
    if (!truckerId || !driverId) return false;

    const queryAll = this.use(QueryAll);
    const memberships = yield* queryAll.perform('trucker-membership', {
      filter: { user: this.user.userId, organization: truckerId },
      include: 'user',
    });
    const membership = memberships.find(({ canSeeRatesAsDriver }) => canSeeRatesAsDriver);

    if (!membership) return false;

    const links = yield* queryAll.perform('driver-manager', {
      filter: { 'manager-membership': membership.id, trucker: truckerId },
      include: 'managed-membership,managed-membership.user',
    });

    return links.some(({ managedMembership }) => managedMembership?.userId === driverId);
  }
}
