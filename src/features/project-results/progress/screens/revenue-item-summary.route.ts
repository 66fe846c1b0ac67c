import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { addDays } from '@lib/dates/day';
import { reportScreen } from '@ui/reports/report-screen';

const DAYS_BACK = 30;

class RevenueItemSummaryScreen extends reportScreen({
  default: (today) => ({ startOn: addDays(today, -DAYS_BACK), endOn: today }),
}) {}

class ProjectsSummaryScreen extends RevenueItemSummaryScreen {
  @queryParam({ replace: true, as: 'projectIds' }) accessor projectIds: readonly string[] = [];
}

export class ProjectsSummaryRoute extends Route {
  override screen = this.screenState(ProjectsSummaryScreen);
}

export class RevenueItemSummaryRoute extends Route {
  override screen = this.screenState(RevenueItemSummaryScreen);
}
