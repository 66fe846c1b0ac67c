import { Route } from '@core/router/route';
import { requireTruckerManager } from '@session/guards/guards';

export class TruckerTendersRoute extends Route {
  override behaviours = [requireTruckerManager()];
}
