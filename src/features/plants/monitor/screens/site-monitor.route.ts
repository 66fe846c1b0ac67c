import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { DatedScreen } from '@features/plants/site-days/dated-screen';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';

export class SiteMonitorScreen extends DatedScreen {
  @queryParam({ replace: true }) accessor selectedTab = 'jobs';
  @queryParam({ replace: true }) accessor gridBy = 'job-production-plan';
  @queryParam({ replace: true }) accessor baseMaterial = '';
  @queryParam({ replace: true }) accessor isShowingInbound = true;
  @queryParam({ replace: true }) accessor isShowingOutbound = true;
  @queryParam({ replace: true }) accessor isShowingProductionRate = true;
}

export class SiteMonitorRoute extends Route {
  override screen = this.screenState(SiteMonitorScreen);
  override behaviours = [hideSidebar(), maxWidth(1650)];
}
