import { Route } from '@core/router/route';
import { routeCop } from '@session/guards/guards';

export class RequirementsSectionRoute extends Route {
  override behaviours = [routeCop(['isAdmin', 'isManagerMemberOfBranch'], { holdsTransition: true })];
}
