import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { addToDay, type Day, validDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

/** The year up to today, unless the address names other days. */
class RateSummaryScreen extends Screen {
  @queryParam({ as: 'startDate', replace: true }) accessor startDate = '';
  @queryParam({ as: 'endDate', replace: true }) accessor endDate = '';

  get days(): { startOn: Day; endOn: Day } {
    const endOn = this.use(DateTimeFormatter).dayOrToday(this.endDate);

    return {
      startOn: validDay(this.startDate) ?? addToDay(endOn, { years: -1 }),
      endOn,
    };
  }
}

export class RateSummaryRoute extends Route {
  override screen = this.screenState(RateSummaryScreen);
}
