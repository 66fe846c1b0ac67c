import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export class PlanProgressScreen extends Screen {
  @queryParam({ replace: true }) accessor date = '';

  /** The columns that the user has chosen to see beside the progress. */
  @tracked accessor settings: readonly string[] = ['Start At', 'Planner', 'Customer'];

  get day(): string {
    return this.use(DateTimeFormatter).dayOrToday(this.date, this.use(NavHierarchy).timeZoneId);
  }
}

export class PlanProgressRoute extends Route {
  override screen = this.screenState(PlanProgressScreen);
}
