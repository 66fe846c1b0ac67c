import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { stockpilingFilter } from '../stockpiling-filter';

class TruckDaysDistributionScreen extends reportScreen(
  { ...PAST_YEAR, as: ['start-on', 'end-on'] },
  { shouldExcludeStockPiling: stockpilingFilter('shouldExcludeStockPiling') },
) {}

export class TruckDaysDistributionRoute extends Route {
  override screen = this.screenState(TruckDaysDistributionScreen);
}
