import { Route } from '@core/router/route';
import { fullWidth } from '@session/layout/container';
import { CrewCalendarScreen } from '../calendar-screen';

export class CrewCalendarRoute extends Route {
  override screen = this.screenState(CrewCalendarScreen);

  override behaviours = [fullWidth()];
}
