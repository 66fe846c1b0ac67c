import { Route } from '@core/router/route';
import { Screen, queryParam } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { DayRange } from '@lib/dates/day-ranges';
import { presence } from '@lib/values/presence';
import { UserRoute } from '@session/perspectives/user-route';

export class AssignmentsScreen extends Screen {
  @queryParam({ refreshModel: true }) accessor startOn = '';
  @queryParam({ refreshModel: true }) accessor endOn = '';

  readonly setDateRange = ({ startOn, endOn }: DayRange): void => {
    this.startOn = startOn;
    this.endOn = endOn;
  };
}

/** The crew places that the user fills, latest first. */
export class AssignmentsRoute extends Route {
  override screen = this.screenState(AssignmentsScreen);

  override modelTask = pagedModelTask(this, 'labor-requirement', () => ({
    filter: {
      'laborer-user': this.enclosing(UserRoute).id,
      'start-on-effective-min': presence(this.screen.startOn),
      'start-on-effective-max': presence(this.screen.endOn),
    },
    include: 'job-production-plan,resource-classification',
    sort: '-start-at-effective',
  }));
}
