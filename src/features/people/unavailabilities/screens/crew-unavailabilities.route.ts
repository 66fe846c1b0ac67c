import { Route } from '@core/router/route';
import { requireCustomerManager } from '@session/guards/guards';

export class CrewUnavailabilitiesRoute extends Route {
  override behaviours = [requireCustomerManager()];
}
