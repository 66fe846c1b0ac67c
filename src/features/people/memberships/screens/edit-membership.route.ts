import { editRouteOf } from '@data/loading/edit-route-of';
import { MembershipRoute } from './membership.route';

export const EditMembershipRoute = editRouteOf(MembershipRoute);
