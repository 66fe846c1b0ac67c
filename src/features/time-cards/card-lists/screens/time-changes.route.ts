import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

export class TimeChangesScreen extends filteredScreen(
  namedAsWritten({
    startOn: filters.dayRange({ label: 'Asked for', end: 'endOn', sentAs: false }),
    endOn: filters.day({ sentAs: false }),
    status: filters.choice({ label: 'Card status', options: TIME_CARD_STATUSES, sentAs: 'time-card-status' }),
  }),
) {
  /** Whether to list changes that are already applied. */
  @queryParam({ refreshModel: true, replace: true }) accessor showAll = false;
}

/** A branch's time changes. In the administrators' monitor, those of all branches. */
export class TimeChangesRoute extends Route {
  override screen = this.screenState(TimeChangesScreen);

  override modelTask = pagedModelTask(this, 'time-card-time-change', () => {
    const { showAll, filter } = this.screen;

    return {
      filter: {
        ...filter,
        broker: this.params.branch_id,
        'is-processed': showAll ? undefined : false,
        ...dayBounds('created-at', this.screen, readersZone(this.use(Clock))),
      },
      sort: '-id',
      include: ['created-by', { 'time-card': ['broker', 'trucker', 'driver', 'tender-job-schedule-shift'] }],
    };
  });
}
