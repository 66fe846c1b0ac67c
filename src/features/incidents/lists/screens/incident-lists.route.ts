import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { requireBranchMember, requireTruckerManager } from '@session/guards/guards';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { CUSTOMER, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { reportScreen } from '@ui/reports/report-screen';
import { INCIDENT_PERIOD, incidentsScreen } from '../filters/incidents-screen';

/** A customer's and a supplier's own routes guard their pages; a branch's admits everybody. */
const guardsOf = (routeName: string) =>
  routeName.startsWith(CUSTOMER) || routeName.startsWith(MATERIAL_SUPPLIER) ? [] : [requireBranchMember()];

class ListScreen extends incidentsScreen({ as: ['startOn', 'endOn'] }) {}

export class IncidentsRoute extends Route {
  override screen = this.screenState(ListScreen);
  override behaviours = guardsOf(this.routeName);
}

class ReportScreen extends incidentsScreen() {}

export class IncidentsReportRoute extends Route {
  override screen = this.screenState(ReportScreen);
  override behaviours = [...guardsOf(this.routeName), hideSidebar(), fullWidth()];

  override deactivate(): void {
    this.screen.resetQuery(
      'startOn',
      'endOn',
      'assigneeId',
      'createdById',
      'driverId',
      'organizationId',
      'organizationType',
    );
  }
}

class SummaryScreen extends reportScreen(INCIDENT_PERIOD) {}

export class IncidentsSummaryRoute extends Route {
  override screen = this.screenState(SummaryScreen);
  override behaviours = [requireBranchMember()];
}

class DriverScreen extends incidentsScreen({
  as: ['startDate', 'endDate'],
  driverAs: 'selectedDriverId',
  keeps: ['driverId'],
}) {}

export class DriverIncidentsRoute extends Route {
  override screen = this.screenState(DriverScreen);
  override behaviours = [requireTruckerManager()];
}

class UserScreen extends incidentsScreen({ keeps: ['jobNumber'] }) {
  @queryParam({ as: 'subscriberType', replace: true }) accessor subscriberType = 'all';
}

export class UserIncidentsRoute extends Route {
  override screen = this.screenState(UserScreen);
}
