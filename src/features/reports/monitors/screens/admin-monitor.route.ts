import { Route } from '@core/router/route';
import { requireAdmin } from '@session/guards/guards';

/** Encloses the reports that span all branches. */
export class AdminMonitorRoute extends Route {
  override behaviours = [requireAdmin()];
}
