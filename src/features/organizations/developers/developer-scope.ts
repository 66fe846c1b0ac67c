import type { RouteMember } from '@core/router/route-member';
import type { Developer } from '@records/developers/developer';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** Limits a reference list to the developer of the page. */
export function developerScope(route: RouteMember) {
  const developerId = route.param('developer_id');

  return { filter: { developer: developerId }, values: { developerId } };
}

/** Returns a guard that lets the user in if the server grants them the right over the page's developer. */
export function granted(right: keyof Developer['meta']): (route: RouteMember) => boolean {
  return (route) => Boolean(route.use(NavHierarchy).developer?.meta[right]);
}
