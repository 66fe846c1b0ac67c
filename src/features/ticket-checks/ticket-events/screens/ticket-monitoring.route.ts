import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { TicketLoader } from '@features/ticket-checks/review/ticket-loader';
import { dayBounds } from '@lib/dates/day-ranges';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { reportScreen } from '@ui/reports/report-screen';

class TicketMonitoringScreen extends reportScreen(
  { default: (today) => ({ startOn: today, endOn: today }), offersSingleDay: true, label: 'Loaded' },
  {
    selectedMaterialTypes: recordFilters.materialType({
      label: 'Material types',
      as: 'material-type',
      sentAs: 'material-type',
      isMultiple: true,
    }),
  },
) {}

export class TicketMonitoringRoute extends Route {
  override screen = this.screenState(TicketMonitoringScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* (): Flow<readonly UserSourcedTicket[]> {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();
    const zone = this.use(NavHierarchy).timeZoneId;

    const tickets = yield* this.use(TicketLoader).queryInspected({
      broker: branch.id,
      ...this.screen.filter,
      ...dayBounds('transaction-at', this.screen.period, zone),
    });
    return tickets.filter((ticket) => ticket.isNotInvalidated);
  });
}
