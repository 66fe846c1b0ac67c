import { Route } from '@core/router/route';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { DatedScreen, SiteInfoScreen } from '../dated-screen';

export class SiteInfoRoute extends Route {
  override screen = this.screenState(SiteInfoScreen);
}

export class SupplierMonitorRoute extends Route {
  override screen = this.screenState(DatedScreen);
  override behaviours = [hideSidebar(), maxWidth(1650)];
}
