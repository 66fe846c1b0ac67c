import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { DRIVER_SHIFT_FILTERS } from '@features/hauling/filters/shift-filters';
import { startFilter } from '@features/hauling/filters/start-filter';
import { Clock } from '@platform/clock/clock';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { CUSTOMER_LIST_INCLUDES } from '../list-includes';
import { vehicleFilter } from '../rig-filters';

export class CustomerShiftsScreen extends filteredScreen({
  ...DRIVER_SHIFT_FILTERS,
  trailer: vehicleFilter('trailer', 'trailer_id'),
  tractor: vehicleFilter('tractor', 'tractor_id'),
}) {}

export class CustomerShiftsRoute extends Route {
  override screen = this.screenState(CustomerShiftsScreen);

  override modelTask = pagedModelTask(this, 'shifts.list.tender-job-schedule-shift', function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();

    return {
      filter: {
        customer: customer.id,
        'tender-type': 'CustomerTender',
        'related-tender-status': 'accepted,sourced',
        cancelled: false,
        ...this.screen.filter,
        ...startFilter(this.screen, this.use(Clock).now()),
      },
      include: CUSTOMER_LIST_INCLUDES,
      sort: '-start-at,-updated-at',
      page: { limit: 5 },
    };
  });
}
