import { Route } from '@core/router/route';
import { requireAdmin } from '@session/guards/guards';

export class ThirdPartyStatusRoute extends Route {
  override behaviours = [requireAdmin()];
}
