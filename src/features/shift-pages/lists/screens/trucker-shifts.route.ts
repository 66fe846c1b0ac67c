import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { USER_SHIFT_FILTERS } from '@features/hauling/filters/shift-filters';
import { startFilter } from '@features/hauling/filters/start-filter';
import { Clock } from '@platform/clock/clock';
import { TruckerRoute } from '@session/perspectives/trucker-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { TRUCKER_LIST_INCLUDES } from '../list-includes';
import { driverFilter, vehicleFilter } from '../rig-filters';

export class TruckerShiftsScreen extends filteredScreen({
  ...USER_SHIFT_FILTERS,
  driver: driverFilter,
  trailer: vehicleFilter('trailer', 'trailer'),
  tractor: vehicleFilter('tractor', 'tractor'),
}) {}

export class TruckerShiftsRoute extends Route {
  override screen = this.screenState(TruckerShiftsScreen);

  override modelTask = pagedModelTask(this, 'shifts.list.tender-job-schedule-shift', function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();

    return {
      filter: {
        trucker: trucker.id,
        cancelled: false,
        'related-tender-status': 'accepted',
        ...this.screen.filter,
        ...startFilter(this.screen, this.use(Clock).now()),
      },
      include: TRUCKER_LIST_INCLUDES,
      sort: '-start-at,-updated_at',
      page: { limit: 5 },
    };
  });
}
