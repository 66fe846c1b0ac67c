import { Route } from '@core/router/route';
import type { Router } from '@core/router/router';
import type { RouteNode } from '@core/router/tree/route-node';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { FilteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { idOptions } from '@ui/selects/option';
import { ShiftFeedbackReasons } from '../shift-feedback-reasons';

const SHIFT = 'tender-job-schedule-shift';

const INCLUDES = [
  'reason',
  'created-by',
  `${SHIFT}.seller-operations-contact`,
  `${SHIFT}.trailer`,
  `${SHIFT}.job-schedule-shift.broker`,
  `${SHIFT}.job-schedule-shift.job.customer`,
  `${SHIFT}.job-schedule-shift.job.job-production-plan`,
].join(',');

const FILTERS = namedAsWritten({
  jobNameOrNumber: filters.search({ label: 'Job name or number', sentAs: 'job-name-or-number' }),
  startOn: filters.dayRange({
    label: 'Given',
    end: 'endOn',
    default: (screen) => screen.use(DateTimeFormatter).readersToday(),
    sentAs: false,
  }),
  endOn: filters.day({ sentAs: false }),
  selectedReasons: filters.choice({
    label: 'Reasons',
    sentAs: 'reason',
    isMultiple: true,
    loadedBy: (screen) => screen.use(ShiftFeedbackReasons).all,
    options: (screen) => idOptions(screen.use(ShiftFeedbackReasons).all.value ?? [], 'name'),
  }),
  driver: recordFilters.user(),
});

export class FeedbacksScreen extends FilteredScreen {
  constructor(router: Router, node: RouteNode) {
    super(router, node, FILTERS);
  }

  get dayBounds() {
    const days = { startOn: this.filterValue('startOn'), endOn: this.filterValue('endOn') };

    return dayBounds('created-at', days, readersZone(this.use(Clock)));
  }
}

/** The feedback of a branch, a customer or a trucker. */
export class FeedbacksRoute extends Route {
  readonly perspective = this.routeName.includes('.customers.')
    ? 'customer'
    : this.routeName.includes('.truckers.')
      ? 'trucker'
      : 'broker';

  override screen = this.screenState(FeedbacksScreen);

  override modelTask = pagedModelTask(this, 'shift-feedback.grid.shift-feedback', () => ({
    filter: {
      [this.perspective]: this.param(this.perspective === 'broker' ? 'branch_id' : `${this.perspective}_id`),
      ...this.screen.dayBounds,
      ...this.screen.filter,
    },
    include: INCLUDES,
    sort: '-created-at',
    page: { limit: 50 },
  }));
}
