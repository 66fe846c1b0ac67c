import { Route } from '@core/router/route';
import { routeCop } from '@session/guards/guards';

export class AdminToolkitRoute extends Route {
  override behaviours = [routeCop(['isAdmin', 'isManagerMemberOfBranch'])];
}
