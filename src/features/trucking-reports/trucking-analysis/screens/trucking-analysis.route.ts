import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { addDays, validDay } from '@lib/dates/day';
import { toNumber } from '@lib/numbers/parse-number';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const KEPT = { replace: true };
const USUAL_TARGET = 0.1;
const DAYS_COMPARED = 30;

export class TruckingAnalysisScreen extends reportScreen({
  ...PAST_YEAR,
  as: ['refStartOn', 'refEndOn'],
}) {
  @queryParam(KEPT) accessor afterDate = '';
  /** A share: 0.1 is 10%. */
  @queryParam(KEPT) accessor targetSurplusPct = '';
  @queryParam(KEPT) accessor minTons = '';

  /** Names of base materials; all of them when empty. */
  @tracked accessor materials: readonly string[] = [];

  /** The last month is set against the time before it, unless the address names another day. */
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
