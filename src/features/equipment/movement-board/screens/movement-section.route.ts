import { Route } from '@core/router/route';
import { requireBranchMember } from '@session/guards/guards';

export class MovementSectionRoute extends Route {
  override behaviours = [requireBranchMember()];
}
