import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import { SessionUser } from '../user/session-user';

/**
 * Returns whether the user may open the link's page, as far as their memberships have loaded. Ask if another page can show the
 * record, too. `Admission.isOpen` also returns true for some pages that then turn the user away.
 */
export function isSurelyOpen(owner: Pick<Owner, 'use'>, link: LinkTarget): boolean {
  const { isAdmin, membershipOptions: memberships } = owner.use(SessionUser);

  // It may not be known yet which truckers a customer's managers may look at. So a trucker's pages count as closed to a user who
  // belongs neither to the trucker nor to its branch.
  const { branch_id, trucker_id } = link.params ?? {};
  const isOutside =
    !!trucker_id &&
    !isAdmin &&
    // Users who are on the trucker's pages have been let in.
    owner.use(NavHierarchy).truckerId !== String(trucker_id) &&
    // If the memberships could not be loaded, nobody counts as an outsider.
    !!memberships.arrived.trucker &&
    !memberships.isMemberOfBroker(String(branch_id)) &&
    !isMemberOfOrganization(memberships.truckerMemberships, String(trucker_id));

  return !isOutside && owner.use(Admission).isOpen(link);
}

/**
 * Waits for the user's memberships, and returns whether the user may open the link's page. Ask before you lead the user on from a
 * page that can show the record itself. Otherwise, a refusal would send them to the first page.
 */
export function* surelyOpens(owner: Pick<Owner, 'use'>, link: LinkTarget): Flow<boolean> {
  const { user, membershipOptions } = owner.use(SessionUser);
  if (user) yield* settled(membershipOptions.wait());

  return isSurelyOpen(owner, link);
}
