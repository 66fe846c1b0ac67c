import type { LinkTarget } from '@core/router/link-target';
import type { RouteMember } from '@core/router/route-member';
import type { RecordOf } from '@core/store/record-types';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

/** The kinds of organization that hold meetings, and where their pages lie. */
export const MEETING_ROUTES = {
  broker: `${BRANCH}.meetings`,
  customer: `${CUSTOMER}.meetings`,
  trucker: `${TRUCKER}.meetings`,
} as const;

export interface MeetingHost {
  type: keyof typeof MEETING_ROUTES;
  id: string;
}

/** The innermost organization in a route's address. */
export function meetingHostOf(route: RouteMember): MeetingHost {
  if (route.routeName.startsWith(CUSTOMER)) return { type: 'customer', id: route.param('customer_id') };
  if (route.routeName.startsWith(TRUCKER)) return { type: 'trucker', id: route.param('trucker_id') };

  return { type: 'broker', id: route.param('branch_id') };
}

/** A meeting's page under its own organization, from anywhere. */
export function meetingLink({ id, organization }: RecordOf<'meeting'>): LinkTarget | undefined {
  if (organization?.isA('broker')) {
    return { to: `${MEETING_ROUTES.broker}.show`, params: { branch_id: organization.id, meeting_id: id } };
  }
  if (!organization?.isA('customer') && !organization?.isA('trucker')) return undefined;

  const type = organization.isA('customer') ? 'customer' : 'trucker';
  const params = { branch_id: organization.brokerId, [`${type}_id`]: organization.id, meeting_id: id };

  return { to: `${MEETING_ROUTES[type]}.show`, params };
}
