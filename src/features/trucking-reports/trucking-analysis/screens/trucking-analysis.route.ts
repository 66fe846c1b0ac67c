import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { addDays, validDay } from '@lib/dates/day';
import { toNumber } from '@lib/numbers/parse-number';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const REPLACES_ADDRESS = { replace: true };
const USUAL_TARGET = 0.1;
const DAYS_COMPARED = 30;

export class TruckingAnalysisScreen extends reportScreen({
  ...PAST_YEAR,
  as: ['refStartOn', 'refEndOn'],
}) {
  @queryParam(REPLACES_ADDRESS) accessor afterDate = '';
  /** The target surplus as a fraction: 0.1 is 10%. */
  @queryParam(REPLACES_ADDRESS) accessor targetSurplusPct = '';
  @queryParam(REPLACES_ADDRESS) accessor minTons = '';

  /** The names of the selected base materials. If it is empty, all count. */
  @tracked accessor materials: readonly string[] = [];

  /**
   * The day that splits the period in two, so that they can be compared. Without a day in the address, the second part is the
   * last month.
   */
  get splitOn(): string {
    return validDay(this.afterDate) ?? addDays(this.period.endOn, -DAYS_COMPARED);
  }

  get target(): number {
    return toNumber(this.targetSurplusPct) ?? USUAL_TARGET;
  }
}

export class TruckingAnalysisRoute extends Route {
  override screen = this.screenState(TruckingAnalysisScreen);
}
