import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { BranchRoute } from '@session/perspectives/branch-route';

export class ReferralsRoute extends Route {
  override modelTask = pagedModelTask(this, 'trucker-referral', function* () {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();

    return { sort: '-referred-on', include: 'user,trucker', filter: { broker: branch.id } };
  });
}
