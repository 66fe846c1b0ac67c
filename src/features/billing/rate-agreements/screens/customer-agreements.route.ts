import { Route } from '@core/router/route';
import { requirePolicy } from '@session/guards/guards';
import { CUSTOMER } from '@session/navigation/perspectives';

export class CustomerAgreementsRoute extends Route {
  override behaviours = [
    requirePolicy(
      { perspective: 'customer', modelName: 'rate-agreement', action: 'show' },
      { fallbackRoute: CUSTOMER },
    ),
  ];
}
