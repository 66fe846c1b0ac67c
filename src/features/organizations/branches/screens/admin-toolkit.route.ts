import { Route } from '@core/router/route';
import { requireAnyRight } from '@session/guards/guards';

export class AdminToolkitRoute extends Route {
  override behaviours = [requireAnyRight(['isAdmin', 'isManagerMemberOfBranch'])];
}
