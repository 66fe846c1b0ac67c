import { Route } from '@core/router/route';
import { addToDay } from '@lib/dates/day';
import { reportScreen } from '@ui/reports/report-screen';

class RateSummaryScreen extends reportScreen({
  default: (today, lastDay = today) => ({ startOn: addToDay(lastDay, { years: -1 }), endOn: lastDay }),
  as: ['startDate', 'endDate'],
}) {}

export class RateSummaryRoute extends Route {
  override screen = this.screenState(RateSummaryScreen);
}
