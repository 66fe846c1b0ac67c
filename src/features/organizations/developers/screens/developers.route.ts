import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { BranchRoute } from '@session/perspectives/branch-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

export class DevelopersScreen extends filteredScreen({
  name: filters.search(),
  externalDeveloperId: filters.text({ label: 'External ID', sentAs: 'external-developer-id' }),
}) {}

export class DevelopersRoute extends Route {
  override screen = this.screenState(DevelopersScreen);

  override modelTask = pagedModelTask(this, 'developer', function* () {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();

    return { sort: 'name', include: 'broker', filter: { broker: branch.id, ...this.screen.filter } };
  });
}
