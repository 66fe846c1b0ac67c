import { Route } from '@core/router/route';
import { requireAnyRight } from '@session/guards/guards';
import { BRANCH } from '@session/navigation/perspectives';

export class DriverUtilizationRoute extends Route {
  override behaviours = [
    requireAnyRight(['isAdmin', 'isManagerMemberOfBranch'], { holdsTransition: true, fallbackRoute: BRANCH }),
  ];
}
