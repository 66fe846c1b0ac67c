import { Admission, type Place } from '@core/router/admission';
import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import type { RouteNode } from '@core/router/tree/route-node';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, waitUntil } from '@core/tasks/waits';
import { Store } from '@data/store/store';
import { lookUp } from '@lib/values/objects';
import {
  ADMIN,
  BRANCH,
  CUSTOMER,
  DEVELOPER,
  MATERIAL_SUPPLIER,
  ORGANIZATION_PAGES,
  ORGANIZATION_TYPES,
  TRUCKER,
  USER,
} from '../navigation/perspectives';
import { OrganizationRoute } from '../perspectives/organization-route';
import { findCustomerTrucker } from '../rights/find-customer-trucker';
import type { Right } from '../rights/rights';
import { RightsResolver } from '../rights/rights-resolver';
import { MembershipOptions } from '../user/membership-options';
import { SessionUser } from '../user/session-user';
import { denyAdmission } from './deny-admission';

type Admitted = readonly Right[] | 'everybody';

/** An administrator who is shown as a non-administrator does not count as a member. */
const BRANCH_MEMBERS: readonly Right[] = ['isAdmin', 'isBranchMembershipNotEmpty'];

/** The users who may enter each place. The place's own route refuses the others. Each of a branch's pages has its own guard. */
const PLACES: Record<string, Admitted> = {
  [ADMIN]: ['isAdmin'],
  [USER]: 'everybody',
  [BRANCH]: 'everybody',
  [CUSTOMER]: [...BRANCH_MEMBERS, 'isMemberOfCustomer'],
  [TRUCKER]: [...BRANCH_MEMBERS, 'isMemberOfTrucker', 'isManagerOfTruckerCustomerTrucker'],
  [DEVELOPER]: [...BRANCH_MEMBERS, 'isMemberOfDeveloper'],
  [MATERIAL_SUPPLIER]: [...BRANCH_MEMBERS, 'isMemberOfMaterialSupplier'],
};

interface Guards {
  place: RouteNode | undefined;
  around: Admitted;
  page: Admitted;
  fallbackRoute: RouteNode['fallbackRoute'];
}

/**
 * Refuses a page, and any link to it, to users whom the page does not admit. The page's `admits` says whom it admits, or else the
 * `rights` of its menu entry. Without either, the nearest route above decides that has one. A branch's pages are for its members,
 * unless they say otherwise.
 */
export class PageGuard extends Admission {
  readonly #guards = new Map<RouteNode, Guards>();
  readonly #options = this.use(MembershipOptions);

  /** Call this after `Session.start`, because the session's gate loads the user. */
  start(): void {
    this.onDestroy(this.use(Router).addGate((transition) => this.#judge(transition)));
  }

  /** Until the user's memberships have loaded, this returns true, so that links do not appear late. */
  override admits(target: Place): boolean {
    const { around, page } = this.guardsOf(target.node);

    return (
      !this.#options.value ||
      ((this.#grants(around, target) || this.#isWithin(target)) && this.#grants(page, target))
    );
  }

  /** @internal */
  guardsOf(node: RouteNode): Guards {
    let guards = this.#guards.get(node);
    if (!guards) this.#guards.set(node, (guards = findGuards(node)));
    return guards;
  }

  #grants(admitted: Admitted, { params }: Place): boolean {
    return admitted === 'everybody' || this.use(RightsResolver).rightsAt(params).resolve(admitted);
  }

  /**
   * Whether the user is in the place already. Its guard checks only users who enter. So an administrator who turns their rights
   * off can still look around in it.
   */
  #isWithin({ node, params }: Place): boolean {
    const { place } = this.guardsOf(node);
    return !!place && place.name !== ADMIN && this.use(Router).isAt(place, params);
  }

  /**
   * Lets the user in at once if the memberships that have loaded admit them. If not, the transition waits for the others, and is
   * refused only then.
   */
  #judge({ to }: Transition): Run<void> | undefined {
    // The user is going somewhere else now, so the answer for the former page no longer matters.
    this.judgeTask.cancelAll();

    if (!this.use(SessionUser).user) return undefined;
    const isAdmitted = this.#grants(this.guardsOf(to.node).page, to);
    return isAdmitted && this.#isStandingKnown(to) ? undefined : this.judgeTask.perform(to);
  }

  /** Whether the loaded memberships are enough to decide. Administrators need none, and only one kind matters here. */
  #isStandingKnown({ node }: Place): boolean {
    const { place } = this.guardsOf(node);
    const type = ORGANIZATION_TYPES.find((each) => ORGANIZATION_PAGES[each].route === place?.name);
    if (!type || this.use(SessionUser).isAdmin || !this.#options.isLoading) return true;

    const { arrived } = this.#options;
    return !!arrived.broker && !!arrived[type];
  }

  private readonly judgeTask = task(this, { policy: 'restartable' }, function* (to: Place): Flow {
    const { page, fallbackRoute } = this.guardsOf(to.node);
    const mayBeOutdated = this.#options.value !== undefined;
    yield* waitUntil(() => this.#isStandingKnown(to));
    if (this.#grants(page, to)) return;

    yield* this.#options.wait();
    if (this.#grants(page, to) || (yield* this.#managesCustomerOfTrucker(page, to))) return;
    if (mayBeOutdated && (yield* this.#hasBeenGranted(page, to))) return;

    denyAdmission(this.use(Router), fallbackRoute && { fallbackRoute, params: to.params });
  });

  /** Loads the memberships again, because somebody may have given the user the right since the client started. */
  *#hasBeenGranted(page: Admitted, to: Place): Flow<boolean> {
    this.#options.retry();
    yield* settled(this.#options.wait());
    if (!this.#grants(page, to)) return false;

    // The organizations in view still use the old membership, so load them again.
    const router = this.use(Router);
    for (const { route } of to.node.chain.map((node) => router.slotOf(node))) {
      if (route instanceof OrganizationRoute) route.modelTask.reload();
    }
    return true;
  }

  /**
   * Asks the server whether the user manages a customer that works with the trucker. Only the trucker's pages know it already.
   */
  *#managesCustomerOfTrucker(page: Admitted, { params }: Place): Flow<boolean> {
    const { trucker_id } = params;
    if (!trucker_id || !page.includes('isManagerOfTrucker')) return false;

    const managed = this.#options.customerMemberships.filter(({ isManager }) => isManager);
    return (
      managed.length > 0 && (yield* findCustomerTrucker(this.use(Store), managed, trucker_id)) !== undefined
    );
  }
}

function findGuards({ chain }: RouteNode): Guards {
  const start = chain.findLastIndex(({ name }) => name in PLACES);
  const place = chain[start];
  const inside = chain.slice(start + 1);

  return {
    place,
    around: (place && lookUp(PLACES, place.name)) ?? 'everybody',
    page:
      inside.map(declaredBy).findLast((admitted) => admitted !== undefined) ??
      (place?.name === BRANCH ? BRANCH_MEMBERS : 'everybody'),
    fallbackRoute: inside.findLast((node) => node.fallbackRoute)?.fallbackRoute,
  };
}

/** If a page has several menu entries, a user with the rights of any of them may open it. */
function declaredBy({ admits, sidebarEntries }: RouteNode): Admitted | undefined {
  const offered = sidebarEntries.flatMap(({ rights = [] }) => rights);
  return admits ?? (offered.length > 0 ? offered : undefined);
}
