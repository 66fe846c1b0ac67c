import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { BranchRoute } from '@session/perspectives/branch-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

const FILTERS = {
  name: filters.search({ label: 'Name' }),
  isActive: filters.yesNo({
    label: 'Status',
    default: 'true',
    yes: 'Active',
    no: 'Inactive',
    sentAs: 'is-active',
  }),
};

const QUERY = { sort: 'name', include: 'broker' };

export class SuppliersScreen extends filteredScreen(FILTERS) {}

export class SuppliersRoute extends Route {
  override screen = this.screenState(SuppliersScreen);

  override modelTask = pagedModelTask(this, 'material-supplier', function* () {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();

    return { ...QUERY, filter: { broker: branch.id, ...this.screen.filter } };
  });
}

export class AllSuppliersScreen extends filteredScreen(namedAsWritten(FILTERS)) {}

/** Lists the suppliers of all branches, for administrators. */
export class AllSuppliersRoute extends Route {
  override screen = this.screenState(AllSuppliersScreen);
  override modelTask = pagedModelTask(this, 'material-supplier', () => ({
    ...QUERY,
    filter: this.screen.filter,
  }));
}
