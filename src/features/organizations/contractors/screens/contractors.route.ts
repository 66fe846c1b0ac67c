import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { requireBranchMember } from '@session/guards/guards';
import { BranchRoute } from '@session/perspectives/branch-route';

export class ContractorsRoute extends Route {
  override behaviours = [requireBranchMember()];

  override modelTask = pagedModelTask(this, 'contractor', function* () {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();

    return { sort: 'name', include: 'broker', filter: { broker: branch.id } };
  });
}
