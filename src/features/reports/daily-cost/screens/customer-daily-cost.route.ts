import { Route } from '@core/router/route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { DAILY_COST_FILTERS } from '../daily-cost-filters';

class CustomerDailyCostScreen extends filteredScreen(DAILY_COST_FILTERS) {}

export class CustomerDailyCostRoute extends Route {
  override screen = this.screenState(CustomerDailyCostScreen);
}
