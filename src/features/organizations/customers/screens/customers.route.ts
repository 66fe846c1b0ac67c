import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { Store } from '@data/store/store';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { BRANCH_CUSTOMER_FILTERS } from '../customer-filters';

export class CustomersScreen extends filteredScreen(BRANCH_CUSTOMER_FILTERS) {
  /** Hides the customers of other business units. The choice is not in the address. */
  @tracked accessor selectedBusinessUnitId: string | null = null;
}

export class CustomersRoute extends Route {
  override screen = this.screenState(CustomersScreen);

  override setup(): void {
    const { screen } = this;
    const unit = this.use(Store).peek('business-unit', screen.selectedBusinessUnitId);

    if (unit?.brokerId !== this.param('branch_id')) screen.selectedBusinessUnitId = null;
  }
}
