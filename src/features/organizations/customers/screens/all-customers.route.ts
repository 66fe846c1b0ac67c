import { Route } from '@core/router/route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { ALL_CUSTOMER_FILTERS } from '../customer-filters';

export class AllCustomersScreen extends filteredScreen(ALL_CUSTOMER_FILTERS) {}

export class AllCustomersRoute extends Route {
  override screen = this.screenState(AllCustomersScreen);
}
