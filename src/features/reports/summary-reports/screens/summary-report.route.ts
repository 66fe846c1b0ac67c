import { Route } from '@core/router/route';
import { AdminSummaryScreen, OrganizationSummaryScreen } from '../summary-screen';

export class SummaryReportRoute extends Route {
  override screen = this.screenState(
    this.node.paramNames.length > 0 ? OrganizationSummaryScreen : AdminSummaryScreen,
  );
}
