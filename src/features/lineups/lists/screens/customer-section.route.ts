import { Route } from '@core/router/route';
import { requirePolicy } from '@session/guards/guards';

export class CustomerLineupsSectionRoute extends Route {
  override behaviours = [requirePolicy({ perspective: 'customer', modelName: 'lineup', action: 'show' })];
}
