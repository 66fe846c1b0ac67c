import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

export class JobSitesScreen extends filteredScreen({
  nameOrAddress: filters.search({ label: 'Name or Address', sentAs: 'q' }),
  isActive: filters.yesNo({ label: 'Status', default: 'true', yes: 'Active', no: 'Inactive' }),
}) {}

export class JobSitesRoute extends Route {
  override screen = this.screenState(JobSitesScreen);

  override modelTask = pagedModelTask(this, 'job-site', function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();

    return { sort: '-updated-at', filter: { customer: customer.id, ...this.screen.filter } };
  });
}
