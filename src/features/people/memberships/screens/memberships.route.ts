import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { ListedMembership } from '@records/memberships/organization-memberships';
import { MembershipAreaRoute } from './membership-area.route';

export class MembershipsRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<readonly ListedMembership[]> {
    const { area } = this.enclosing(MembershipAreaRoute);
    const { id } = yield* area.organizationOf(this);
    this.markContactsTask.start(id);

    return yield* this.use(QueryAll).perform(`organization-memberships.${area.type}-membership`, {
      filter: { organization: id },
      include: 'user,organization',
      meta: { user: 'is_transmitting_location' },
      page: { limit: 50 },
    });
  });

  /** Loads the default contacts, to mark them in the list. Developers have none. */
  private readonly markContactsTask = task(this, { policy: 'restartable' }, function* (id: string): Flow {
    const { area } = this.enclosing(MembershipAreaRoute);
    if (area.type === 'developer') return;

    const include = area.contacts.map((type) => `default-${type}-contact`).join(',');
    const marked = this.use(QueryAll).perform(`organization-memberships.${area.type}`, {
      filter: { id },
      include,
    });
    yield* orIfFailed(marked, undefined);
  });
}
