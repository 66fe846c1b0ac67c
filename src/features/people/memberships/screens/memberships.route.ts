import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { ListedMembership } from '@records/memberships/organization-memberships';
import { MembershipAreaRoute } from './membership-area.route';

export class MembershipsRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<readonly ListedMembership[]> {
    const { area } = this.enclosing(MembershipAreaRoute);
    const { id } = yield* area.organizationOf(this);
    const queryAll = this.use(QueryAll);

    const memberships = yield* queryAll.perform(`organization-memberships.${area.type}-membership`, {
      filter: { organization: id },
      include: 'user,organization',
      meta: { user: 'is_transmitting_location' },
      page: { limit: 50 },
    });

    // The contacts only bear a badge. The list of a developer's members does not mark them.
    if (area.type !== 'developer') {
      const include = area.contacts.map((type) => `default-${type}-contact`).join(',');
      const marked = queryAll.perform(`organization-memberships.${area.type}`, { filter: { id }, include });
      yield* orIfFailed(marked, undefined);
    }

    return memberships;
  });
}
