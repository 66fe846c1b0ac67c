import { Route } from '@core/router/route';
import { maxWidth } from '@session/layout/container';

export class NowRoute extends Route {
  override behaviours = [maxWidth(1700)];
}
