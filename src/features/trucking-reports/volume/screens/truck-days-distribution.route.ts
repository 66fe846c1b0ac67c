import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { stockpilingScreen } from '../stockpiling-screen';
import { CUSTOMERS_PAST_YEAR, isOfCustomer } from '../volume-periods';

const BranchScreen = stockpilingScreen(PAST_YEAR, 'shouldExcludeStockPiling');
const CustomerScreen = stockpilingScreen(CUSTOMERS_PAST_YEAR, 'shouldExcludeStockPiling');

export class TruckDaysDistributionRoute extends Route {
  override screen = this.screenState(isOfCustomer(this.node) ? CustomerScreen : BranchScreen);
}
