import { Route } from '@core/router/route';
import { type MembershipArea, membershipAreaOf } from '../membership-areas';

/** Encloses an organization's membership screens, and tells them whose they are. */
export class MembershipAreaRoute extends Route {
  readonly area: MembershipArea = membershipAreaOf(this.routeName);

  get canManage(): boolean {
    return this.area.canManage(this);
  }
}
