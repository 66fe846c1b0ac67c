import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { RELATIVE_START_FILTERS } from '@features/hauling/filters/shift-filters';
import { startFilter } from '@features/hauling/filters/start-filter';
import { Clock } from '@platform/clock/clock';
import { UserRoute } from '@session/perspectives/user-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { TRUCKER_LIST_INCLUDES } from '../list-includes';

export class MyShiftsScreen extends filteredScreen(RELATIVE_START_FILTERS) {}

export class MyShiftsRoute extends Route {
  override screen = this.screenState(MyShiftsScreen);

  get userId(): string {
    return this.enclosing(UserRoute).id;
  }

  override modelTask = pagedModelTask(this, 'tender-job-schedule-shift', () => ({
    filter: {
      'seller-operations-contact': this.userId,
      cancelled: 'false',
      'related-tender-status': 'accepted',
      ...this.screen.filter,
      ...startFilter(this.screen, this.use(Clock).now()),
    },
    include: `job-schedule-shift.broker,${TRUCKER_LIST_INCLUDES}`,
    meta: { tender_job_schedule_shift: 'current_user_can_acknowledge' },
    sort: '-start-at,-updated_at',
  }));
}
