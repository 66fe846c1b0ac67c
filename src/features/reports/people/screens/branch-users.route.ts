/*
 * Loads a branch's memberships with their users and organizations, and separately the same
 * organizations with their default contacts. The second load derives its ids from the first, so it
 * has nothing to ask for until the memberships are there.
 */
import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import { joinLoadables, type Loadable } from '@core/tasks/loadable';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

/**
 * Each kind doubles as the model name to query and as the stem of a membership's model name, so
 * 'trucker' matches 'trucker-membership'.
 */
const KINDS = ['broker', 'customer', 'trucker', 'material-supplier'] as const;

type Organization = RecordOf<(typeof KINDS)[number]>;

/** Lists everybody who can use the branch or one of its organizations. */
export class BranchUsersRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const memberships = yield* this.use(QueryAll).perform('membership', {
      filter: { broker: this.param('branch_id') },
      include: 'organization,user',
    });

    return sortBy(memberships, (membership) => membership.user?.name);
  });

  /** The organizations with their contacts. Only two columns need them, so the users show before they are loaded. */
  readonly contacts = joinLoadables<Organization>(KINDS.map((kind) => this.contactsOf(kind)));

  private contactsOf(kind: (typeof KINDS)[number]): Loadable<readonly Organization[]> {
    return computedTask(
      this,
      () => this.modelTask.value,
      (memberships) => {
        const ofKind = (memberships ?? []).filter(({ modelName }) => modelName === `${kind}-membership`);
        // Many memberships can share an organization, so each id is requested once and missing ids
        // are dropped.
        const ids = uniq(compact(ofKind.map(({ organizationId }) => organizationId)));

        return this.use(QueryAll).byIds(kind, ids, {
          include: 'default-financial-contact,default-operations-contact',
        });
      },
    );
  }
}
