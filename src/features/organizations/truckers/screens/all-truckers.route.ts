import { Route } from '@core/router/route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { TRUCKER_FILTERS } from '@ui/filters/tables/trucker-filters';

export class AllTruckersScreen extends filteredScreen(TRUCKER_FILTERS) {}

export class AllTruckersRoute extends Route {
  override screen = this.screenState(AllTruckersScreen);
}
