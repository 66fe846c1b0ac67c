import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export class DayCostsScreen extends Screen {
  @queryParam({ replace: true }) accessor date = '';

  get day(): string {
    return this.use(DateTimeFormatter).dayOrToday(this.date, this.use(NavHierarchy).branchTimeZoneId);
  }
}

export class DayCostsRoute extends Route {
  override screen = this.screenState(DayCostsScreen);
}
