import { Route } from '@core/router/route';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK, THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const SUMMARY_LEVELS = ['date', 'week', 'month'];

class UtilizationScreen extends reportScreen(
  { ...PAST_WEEK, presets: THIS_YEAR.presets, as: ['startOnMin', 'startOnMax'] },
  {
    summaryLevel: filters.choice({
      as: 'summaryLevel',
      label: 'Summed Up By',
      options: SUMMARY_LEVELS,
      default: 'week',
      isClearable: false,
      isStanding: true,
      sentAs: false,
    }),
  },
) {
  get level(): string {
    return SUMMARY_LEVELS.includes(this.summaryLevel) ? this.summaryLevel : 'week';
  }
}

export class UtilizationRoute extends Route {
  override screen = this.screenState(UtilizationScreen);
}
