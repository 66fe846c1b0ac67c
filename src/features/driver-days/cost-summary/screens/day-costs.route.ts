import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { dayOf, isValidIsoDate } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { requireTruckerManagerForPage } from '@session/guards/guards';

export class DayCostsScreen extends Screen {
  @queryParam({ replace: true }) accessor date = '';

  get day(): string {
    const clock = this.use(Clock);

    return isValidIsoDate(this.date) ? this.date : dayOf(clock.now(), clock.timeZoneId);
  }
}

export class DayCostsRoute extends Route {
  override screen = this.screenState(DayCostsScreen);
  override behaviours = [requireTruckerManagerForPage()];
}
