import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { dayBounds } from '@lib/dates/day-ranges';
import { presence } from '@lib/values/presence';
import { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { reportScreen } from '@ui/reports/report-screen';
import { loadTicketsWithEvents } from '../load-tickets-with-events';

class TicketMonitoringScreen extends reportScreen({
  default: (today) => ({ startOn: today, endOn: today }),
  offersSingleDay: true,
  label: 'Loaded',
}) {
  @queryParam({ as: 'material-type', refreshModel: true, replace: true }) accessor selectedMaterialTypes = '';
}

export class TicketMonitoringRoute extends Route {
  override screen = this.screenState(TicketMonitoringScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* (): Flow<readonly UserSourcedTicket[]> {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();
    const zone = this.use(NavHierarchy).timeZoneId;
    const { period, selectedMaterialTypes } = this.screen;

    return yield* loadTicketsWithEvents(this.app, {
      broker: branch.id,
      'material-type': presence(selectedMaterialTypes),
      ...dayBounds('transaction-at', period, zone),
    });
  });
}
