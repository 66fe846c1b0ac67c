import { Admission } from '@core/router/admission';
import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';

/**
 * Returns the page that follows when the user has finished with a record, such as after deleting it. This is the record's list,
 * or the home page if the user may not see the list.
 */
export function listOrHome(route: RouteMember, list: RouteName): RouteName {
  return route.use(Admission).isOpen({ to: list }, route.node) ? list : 'browse';
}
