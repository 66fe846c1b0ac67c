import { Route } from '@core/router/route';
import { requireBranchMember } from '@session/guards/guards';

export class NewTruckerRoute extends Route {
  override behaviours = [requireBranchMember()];
}
