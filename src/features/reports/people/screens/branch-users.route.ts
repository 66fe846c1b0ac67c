import { Route } from '@core/router/route';
import { computedTask } from '@core/tasks/computed-task';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

const KINDS = ['broker', 'customer', 'trucker', 'material-supplier'] as const;

/** Everybody with access to the branch or to one of its organizations. */
export class BranchUsersRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const memberships = yield* this.use(QueryAll).perform('membership', {
      filter: { broker: this.param('branch_id') },
      include: 'organization,user',
    });

    return sortBy(memberships, (membership) => membership.user?.name);
  });

  /** They fill two columns, so the users show without them. */
  readonly contacts = computedTask(
    this,
    () => this.modelTask.value,
    (memberships) =>
      all(
        KINDS.map((kind) => {
          const ofKind = (memberships ?? []).filter(({ modelName }) => modelName === `${kind}-membership`);
          const ids = uniq(compact(ofKind.map(({ organizationId }) => organizationId)));

          return this.use(QueryAll).byIds(kind, ids, {
            include: 'default-financial-contact,default-operations-contact',
          });
        }),
      ),
  );
}
