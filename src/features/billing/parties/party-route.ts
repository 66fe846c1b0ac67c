import type { RouteMember } from '@core/router/route-member';
import { CUSTOMER } from '@session/navigation/perspectives';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { TruckerRoute } from '@session/perspectives/trucker-route';

/** The screens of rates and cost codes are mounted under both a customer and a trucker. */
export function isUnderCustomer(route: RouteMember): boolean {
  return route.routeName.startsWith(`${CUSTOMER}.`);
}

/** The route of the customer or trucker that this screen belongs to. */
export function partyRouteOf(route: RouteMember): CustomerRoute | TruckerRoute {
  return isUnderCustomer(route) ? route.enclosing(CustomerRoute) : route.enclosing(TruckerRoute);
}
