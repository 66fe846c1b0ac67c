import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { requireBranchMember } from '@session/guards/guards';
import { BRANCH } from '@session/navigation/perspectives';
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

  /** The other organizations' own routes guard all of their pages. */
  override behaviours = this.routeName === `${BRANCH}.index` ? [requireBranchMember()] : [];
}
