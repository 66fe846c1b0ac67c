import { Route } from '@core/router/route';
import type { Router } from '@core/router/router';
import { queryParam, Screen } from '@core/router/screen';
import { addDays } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

const DAYS_BACK = 30;

function daysAgo(router: Router, days: number): string {
  return addDays(router.use(DateTimeFormatter).today(), -days);
}

class RevenueItemSummaryScreen extends Screen {
  @queryParam({ replace: true, as: 'startOn' }) accessor startOn = daysAgo(this.router, DAYS_BACK);
  @queryParam({ replace: true, as: 'endOn' }) accessor endOn = daysAgo(this.router, 0);

  /** A bound that is not given stays. */
  readonly setDateRange = ({ startOn, endOn }: Partial<DayRange>): void => {
    if (startOn) this.startOn = startOn;
    if (endOn) this.endOn = endOn;
  };
}

class ProjectsSummaryScreen extends RevenueItemSummaryScreen {
  @queryParam({ replace: true, as: 'projectIds' }) accessor projectIds: readonly string[] = [];
}

export class ProjectsSummaryRoute extends Route {
  override screen = this.screenState(ProjectsSummaryScreen);
}

export class RevenueItemSummaryRoute extends Route {
  override screen = this.screenState(RevenueItemSummaryScreen);
}
