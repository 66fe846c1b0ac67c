import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { statuses } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

export class JobOverviewScreen extends filteredScreen(
  namedAsWritten({
    searchByJobNameOrNumber: filters.search({ label: 'Job name or number', sentAs: 'q' }),
    startOn: filters.dayRange({ label: 'Days', end: 'endOn', sentAs: 'start-on-min' }),
    endOn: filters.day({ sentAs: 'start-on-max' }),
    selectedStatus: filters.choice({ label: 'Status', options: statuses, sentAs: 'status' }),
    selectedJobSite: filters.record({
      label: 'Job site',
      model: 'job-site',
      attribute: 'name',
      sentAs: 'job-site',
    }),
  }),
) {}

export class JobOverviewRoute extends Route {
  override screen = this.screenState(JobOverviewScreen);

  override modelTask = pagedModelTask(this, 'job-production-plan', function* () {
    // Without chosen days, the list ends today. Which day that is depends on the customer's time zone.
    const { id: customer } = yield* this.enclosing(CustomerRoute).modelTask.wait();

    return {
      filter: {
        customer,
        'is-template': false,
        ...(!this.screen.startOn && { 'start-on-max': this.use(NavHierarchy).today }),
        ...this.screen.filter,
      },
      include: 'job-site',
      sort: '-start-on,start-time,id',
    };
  });
}
