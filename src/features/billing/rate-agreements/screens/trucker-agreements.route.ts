import { Route } from '@core/router/route';
import { requirePolicy } from '@session/guards/guards';
import { requireThat } from '@session/guards/require-that';
import { TRUCKER } from '@session/navigation/perspectives';

export class TruckerAgreementsRoute extends Route {
  override behaviours = [
    requireThat((user) => user.isAdmin || user.canSeeRatesAsTruckerManager, { holdsTransition: true }),
    requirePolicy(
      { perspective: 'trucker', modelName: 'rate-agreement', action: 'show' },
      { fallbackRoute: TRUCKER },
    ),
  ];
}
