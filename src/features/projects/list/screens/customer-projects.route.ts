import { Route } from '@core/router/route';
import { requireCustomerManager } from '@session/guards/guards';

/** Around the customer's list of projects, and every page of one. */
export class CustomerProjectsRoute extends Route {
  override behaviours = [requireCustomerManager()];
}
