import { Route } from '@core/router/route';
import { requireTruckerManager } from '@session/guards/guards';

export class FleetUnavailabilitiesRoute extends Route {
  override behaviours = [requireTruckerManager()];
}
