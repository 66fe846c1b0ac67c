import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { stockpilingScreen } from '../stockpiling-screen';

class TruckerVolumeScreen extends stockpilingScreen(PAST_YEAR, 'excludeStockpilingHauls') {}

export class TruckerVolumeRoute extends Route {
  override screen = this.screenState(TruckerVolumeScreen);
}
