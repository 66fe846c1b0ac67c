import { Route } from '@core/router/route';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { ManagementScreen } from '../management-screen';

export class ManagementRoute extends Route {
  override screen = this.screenState(ManagementScreen);
  override behaviours = [maxWidth(2200), hideSidebar()];
}
