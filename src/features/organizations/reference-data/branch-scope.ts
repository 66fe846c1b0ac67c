import type { RouteMember } from '@core/router/route-member';

export function branchScope(route: RouteMember) {
  const brokerId = route.param('branch_id');

  return { filter: { broker: brokerId }, values: { brokerId } };
}
