import type { RouteMember } from '@core/router/route-member';
import { ADMIN } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';

/** Returns true in the admin area. The same lists are read-only under "about". */
export function isInAdminArea(route: RouteMember): boolean {
  return route.routeName.startsWith(`${ADMIN}.`);
}

export function isAdmin(route: RouteMember): boolean {
  return route.use(SessionUser).isAdmin;
}

export function managesBranch(route: RouteMember): boolean {
  return route.use(SessionUser).isUserBranchManager;
}

export function belongsToBranch(route: RouteMember): boolean {
  return route.use(SessionUser).isMemberOfBranch;
}
