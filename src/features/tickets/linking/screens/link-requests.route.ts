import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone, type Zone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { ASSIGNMENTS_QUERY } from '../shift-assignment';

class LinkRequestsScreen extends reportScreen({ ...PAST_WEEK, label: 'Requested' }) {
  @queryParam({ refreshModel: true, replace: true }) accessor status = 'unprocessed';
}

/** Lists the requests of the branch in view. In the administrators' monitor, it lists those of all branches. */
export class LinkRequestsRoute extends Route {
  override screen = this.screenState(LinkRequestsScreen);

  override modelTask = pagedModelTask(this, 'material-transaction-shift-assignment', () => {
    const { period, status } = this.screen;

    return {
      ...ASSIGNMENTS_QUERY,
      filter: {
        ...this.scope,
        'is-processed': status === 'all' ? undefined : status === 'processed',
        ...dayBounds('created-at', period, this.zone),
      },
    };
  });

  get scope() {
    return { broker: this.branchId, 'enable-link-invoiced': true };
  }

  get zone(): Zone {
    return readersZone(this.use(Clock));
  }

  get branchId(): string | undefined {
    return this.params.branch_id;
  }
}
