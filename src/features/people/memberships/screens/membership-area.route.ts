import { Route } from '@core/router/route';
import { type MembershipArea, membershipAreaOf } from '../membership-areas';

/** The parent of an organization's membership screens. It knows the organization. */
export class MembershipAreaRoute extends Route {
  readonly area: MembershipArea = membershipAreaOf(this.routeName);

  get canManage(): boolean {
    return this.area.canManage(this);
  }
}
