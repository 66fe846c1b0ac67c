import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { isValidIsoDate } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

export class MaterialVolumeScreen extends Screen {
  @queryParam({ replace: true }) accessor date = '';

  get day(): string {
    return isValidIsoDate(this.date) ? this.date : this.use(DateTimeFormatter).today();
  }
}

export class MaterialVolumeRoute extends Route {
  override screen = this.screenState(MaterialVolumeScreen);
}
