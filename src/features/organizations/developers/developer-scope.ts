import type { RouteMember } from '@core/router/route-member';
import type { Developer } from '@records/developers/developer';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** The scope of a reference list that the developer in view keeps. */
export function developerScope(route: RouteMember) {
  const developerId = route.param('developer_id');

  return { filter: { developer: developerId }, values: { developerId } };
}

/** Whether the server grants the session user a right over the developer in view. */
export function granted(right: keyof Developer['meta']): (route: RouteMember) => boolean {
  return (route) => Boolean(route.use(NavHierarchy).developer?.meta[right]);
}
