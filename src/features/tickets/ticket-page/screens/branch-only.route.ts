import { Route } from '@core/router/route';
import { requireBranchMember } from '@session/guards/guards';

export class BranchOnlyRoute extends Route {
  override behaviours = [requireBranchMember({ holdsTransition: true })];
}
