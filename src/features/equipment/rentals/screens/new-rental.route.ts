import { Route } from '@core/router/route';
import { requireAnyRight } from '@session/guards/guards';
import { RENTAL_CREATORS } from '../rental-creators';

export class NewRentalRoute extends Route {
  override behaviours = [requireAnyRight(RENTAL_CREATORS)];
}
