import { Route } from '@core/router/route';
import { requireTruckerManagerForPage } from '@session/guards/guards';

export class DashboardRoute extends Route {
  override behaviours = [requireTruckerManagerForPage()];
}
