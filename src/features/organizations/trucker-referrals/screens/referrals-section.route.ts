import { Route } from '@core/router/route';
import { routeCop } from '@session/guards/guards';

export class ReferralsSectionRoute extends Route {
  override behaviours = [routeCop(['isActuallyAdmin'])];
}
