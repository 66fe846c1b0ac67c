import { Route } from '@core/router/route';
import { requireCustomerManager } from '@session/guards/guards';

export class CrewScheduleRoute extends Route {
  override behaviours = [requireCustomerManager()];
}
