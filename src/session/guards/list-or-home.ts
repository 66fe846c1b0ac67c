import { Admission } from '@core/router/admission';
import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';

/** Where somebody goes who is done with one record: to its list, or home when only the record was theirs to see. */
export function listOrHome(route: RouteMember, list: RouteName): RouteName {
  return route.use(Admission).isOpen({ to: list }, route.node) ? list : 'browse';
}
