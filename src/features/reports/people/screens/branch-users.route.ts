import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

const KINDS = ['broker', 'customer', 'trucker', 'material-supplier'] as const;

/** Everybody with access to the branch or to one of its organizations. */
export class BranchUsersRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);
    const memberships = yield* queryAll.perform('membership', {
      filter: { broker: this.param('branch_id') },
      include: 'organization,user',
    });

    for (const kind of KINDS) {
      const ids = uniq(
        compact(
          memberships
            .filter(({ modelName }) => modelName === `${kind}-membership`)
            .map(({ organizationId }) => organizationId),
        ),
      );
      yield* queryAll.byIds(kind, ids, {
        include: 'default-financial-contact,default-operations-contact',
      });
    }

    return sortBy(memberships, (membership) => membership.user?.name);
  });
}
