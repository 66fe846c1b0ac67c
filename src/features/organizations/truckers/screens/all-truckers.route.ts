import { Route } from '@core/router/route';
import { TRUCKER_FILTERS } from '@features/hauling/filters/trucker-filters';
import { filteredScreen } from '@ui/filters/filtered-screen';

export class AllTruckersScreen extends filteredScreen(TRUCKER_FILTERS) {}

export class AllTruckersRoute extends Route {
  override screen = this.screenState(AllTruckersScreen);
}
