import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { stockpilingFilter } from '../stockpiling-filter';

class TruckerVolumeScreen extends reportScreen(
  { ...PAST_YEAR, as: ['start-on', 'end-on'] },
  { excludeStockpilingHauls: stockpilingFilter('excludeStockpilingHauls') },
) {}

export class TruckerVolumeRoute extends Route {
  override screen = this.screenState(TruckerVolumeScreen);
}
