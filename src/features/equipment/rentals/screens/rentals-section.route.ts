import { Route } from '@core/router/route';
import { requireBranchMember } from '@session/guards/guards';

export class RentalsSectionRoute extends Route {
  override behaviours = [requireBranchMember()];
}
