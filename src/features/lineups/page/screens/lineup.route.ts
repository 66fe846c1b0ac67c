import { Route } from '@core/router/route';
import { fullWidth } from '@session/layout/container';
import { LineupScreen } from '../lineup-screen';

export class LineupRoute extends Route {
  override screen = this.screenState(LineupScreen);
  override behaviours = [fullWidth()];
}
