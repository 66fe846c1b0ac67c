import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { hideSidebar } from '@session/layout/sidebar';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { DAILY_COST_FILTERS } from '../daily-cost-filters';

class BranchDailyCostScreen extends filteredScreen({
  ...DAILY_COST_FILTERS,
  selectedCustomerId: recordFilters.customer({ as: 'selectedCustomerId', label: 'Customer' }),
}) {}

export class BranchDailyCostRoute extends Route {
  override screen = this.screenState(BranchDailyCostScreen);
  override behaviours = [hideSidebar()];
}
