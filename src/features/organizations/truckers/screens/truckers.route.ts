import { Route } from '@core/router/route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { BRANCH_TRUCKER_FILTERS } from '../trucker-filters';

export class TruckersScreen extends filteredScreen(BRANCH_TRUCKER_FILTERS) {}

export class TruckersRoute extends Route {
  override screen = this.screenState(TruckersScreen);
}
