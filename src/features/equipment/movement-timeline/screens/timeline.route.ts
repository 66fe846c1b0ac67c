import { Route } from '@core/router/route';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class TimelineScreen extends reportScreen({ ...PAST_WEEK, as: ['startDate', 'endDate'] }) {}

export class TimelineRoute extends Route {
  override screen = this.screenState(TimelineScreen);
}
