import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { stockpilingScreen } from '../stockpiling-screen';
import { CUSTOMERS_PAST_YEAR, isOfCustomer } from '../volume-periods';

const BranchScreen = stockpilingScreen(PAST_YEAR, 'excludeStockpilingHauls');
const CustomerScreen = stockpilingScreen(CUSTOMERS_PAST_YEAR, 'excludeStockpilingHauls');

export class TruckerVolumeRoute extends Route {
  override screen = this.screenState(isOfCustomer(this.node) ? CustomerScreen : BranchScreen);
}
