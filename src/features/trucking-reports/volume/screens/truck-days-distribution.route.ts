import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { stockpilingScreen } from '../stockpiling-screen';

class TruckDaysDistributionScreen extends stockpilingScreen(PAST_YEAR, 'shouldExcludeStockPiling') {}

export class TruckDaysDistributionRoute extends Route {
  override screen = this.screenState(TruckDaysDistributionScreen);
}
