import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Day } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export class DayCostsScreen extends Screen {
  @queryParam({ replace: true }) accessor date = '';

  get day(): Day {
    return this.use(DateTimeFormatter).dayOrToday(this.date, this.use(NavHierarchy).branchTimeZoneId);
  }

  readonly chooseDay = (day: Day): void => {
    const nav = this.use(NavHierarchy);
    this.date = nav.unlessToday(day, this.date, nav.branchTimeZoneId);
  };
}

export class DayCostsRoute extends Route {
  override screen = this.screenState(DayCostsScreen);
}
