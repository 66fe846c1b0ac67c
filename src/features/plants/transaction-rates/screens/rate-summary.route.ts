import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { addToDay, type Day, dayOf, isValidIsoDate } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';

/** The year up to today, unless the address names other days. */
class RateSummaryScreen extends Screen {
  @queryParam({ as: 'startDate', replace: true }) accessor startDate = '';
  @queryParam({ as: 'endDate', replace: true }) accessor endDate = '';

  get days(): { startOn: Day; endOn: Day } {
    const clock = this.use(Clock);
    const endOn = isValidIsoDate(this.endDate) ? this.endDate : dayOf(clock.now(), clock.timeZoneId);

    return {
      startOn: isValidIsoDate(this.startDate) ? this.startDate : addToDay(endOn, { years: -1 }),
      endOn,
    };
  }
}

export class RateSummaryRoute extends Route {
  override screen = this.screenState(RateSummaryScreen);
}
