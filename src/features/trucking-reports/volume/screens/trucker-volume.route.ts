import { Route } from '@core/router/route';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { stockpilingFilter } from '../stockpiling-filter';

class TruckerVolumeScreen extends reportScreen(
  { ...PAST_YEAR, as: ['start-on', 'end-on'] },
  { excludeStockpilingHauls: stockpilingFilter('excludeStockpilingHauls') },
) {
  /** A blank text in the address stands for the default, so it does not bring the stockpiling in. */
  override filterValue(name: string): string {
    return super.filterValue(name) || (this.filters[name]?.default ?? '');
  }
}

export class TruckerVolumeRoute extends Route {
  override screen = this.screenState(TruckerVolumeScreen);
}
