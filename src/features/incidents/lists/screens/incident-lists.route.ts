import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { CUSTOMER } from '@session/navigation/perspectives';
import { reportScreen } from '@ui/reports/report-screen';
import { INCIDENT_PERIOD, incidentsScreen } from '../filters/incidents-screen';

class ListScreen extends incidentsScreen({ as: ['startOn', 'endOn'] }) {}

export class IncidentsRoute extends Route {
  override screen = this.screenState(ListScreen);

  /** A customer's list gets the whole width, because its summary has a column for each kind of incident. */
  override behaviours = this.routeName.startsWith(CUSTOMER) ? [hideSidebar(), fullWidth()] : [];
}

class ReportScreen extends incidentsScreen() {}

export class IncidentsReportRoute extends Route {
  override screen = this.screenState(ReportScreen);
  override behaviours = [hideSidebar(), fullWidth()];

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
}

class DriverScreen extends incidentsScreen({
  as: ['startDate', 'endDate'],
  driverAs: 'selectedDriverId',
  keeps: ['driverId'],
}) {}

export class DriverIncidentsRoute extends Route {
  override screen = this.screenState(DriverScreen);
}

class UserScreen extends incidentsScreen({ keeps: ['jobNumber'] }) {
  @queryParam({ as: 'subscriberType', replace: true }) accessor subscriberType = 'all';
}

export class UserIncidentsRoute extends Route {
  override screen = this.screenState(UserScreen);
}
