import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { maxWidth } from '@session/layout/container';

export class NowScreen extends Screen<NowRoute> {
  /** The day that a driver is looking at. */
  @queryParam({ as: 'start-on', replace: true }) accessor startOn = '';

  readonly setStartOn = (day: string): void => {
    this.startOn = day;
  };
}

export class NowRoute extends Route {
  override screen = this.screenState(NowScreen);
  override behaviours = [maxWidth(1700)];
}
