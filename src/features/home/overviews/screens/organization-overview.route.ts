import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { sidebarLeads } from '@session/layout/sidebar';
import type { OpenDayRange } from '@ui/dates/day-range';

class OrganizationOverviewScreen extends Screen {
  /** The days whose plans a customer's page lists. */
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor endOn = '';

  readonly setDateRange = ({ startOn, endOn }: OpenDayRange): void => {
    this.startOn = startOn ?? '';
    this.endOn = endOn ?? '';
  };
}

export class OrganizationOverviewRoute extends Route {
  override screen = this.screenState(OrganizationOverviewScreen);
  override behaviours = [sidebarLeads()];
}
