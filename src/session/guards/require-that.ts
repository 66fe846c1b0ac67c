import type { Behaviour } from '@core/router/behaviour';
import type { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { OrganizationRoute } from '../perspectives/organization-route';
import { SessionUser } from '../user/session-user';
import { type Denial, turnAway } from './deny-admission';

/**
 * Refuses the screen unless `isAllowed` returns true. This is checked after the organizations around the screen have loaded. If
 * one of them cannot be loaded, its failure shows in place of the screen.
 */
export function requireThat(isAllowed: (sessionUser: SessionUser) => boolean, denial?: Denial): Behaviour {
  function* check(route: Route): Flow {
    const organization = route.node.chain
      .map((node) => route.router.slotOf(node).route)
      .findLast((enclosing) => enclosing instanceof OrganizationRoute);

    // This also waits for the branch, because the nearest organization's load does.
    const outcome = organization && (yield* settled(organization.modelTask.wait()));

    if (outcome?.state === 'failed') route.failure = outcome.error;
    else if (!isAllowed(route.use(SessionUser))) yield* turnAway(route, denial);
  }

  return { beforeModel: (route) => task(route, check).start(route) };
}
