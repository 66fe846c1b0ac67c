import { Route } from '@core/router/route';
import { requireTruckerManager } from '@session/guards/guards';

export class FleetRoute extends Route {
  override behaviours = [requireTruckerManager()];
}
