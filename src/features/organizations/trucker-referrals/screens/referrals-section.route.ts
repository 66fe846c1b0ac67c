import { Route } from '@core/router/route';
import { requireAnyRight } from '@session/guards/guards';

export class ReferralsSectionRoute extends Route {
  override behaviours = [requireAnyRight(['isActuallyAdmin'])];
}
