import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';

export class PlanMonitoringScreen extends Screen<PlanMonitoringRoute> {
  @queryParam({ type: 'string' }) accessor planId: string | null = null;
  @queryParam() accessor hideSelector = false;

  get organization(): Record<string, string> {
    const { customer_id: customer, branch_id: broker = '' } = this.params;

    return customer ? { customer } : { broker };
  }
}

export class PlanMonitoringRoute extends Route {
  override screen = this.screenState(PlanMonitoringScreen);
  override behaviours = [hideSidebar(), fullWidth()];
}
