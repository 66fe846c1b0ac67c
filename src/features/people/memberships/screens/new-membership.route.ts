import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import type { Membership } from '@records/memberships/membership';
import type { User } from '@records/users/user';
import { MembershipAreaRoute } from './membership-area.route';

export class NewMembershipRoute extends Route {
  override behaviours: Behaviour[] = [
    rollbackOnDeactivate(() => this.modelTask.value?.membership),
    rollbackOnDeactivate(() => this.modelTask.value?.person),
  ];

  override modelTask = modelTask(this, function* (): Flow<{ membership: Membership; person: User }> {
    const { area } = this.enclosing(MembershipAreaRoute);
    const organization = yield* area.organizationOf(this);

    const store = this.use(Store);
    const person = store.create('user');

    return { person, membership: store.create(`${area.type}-membership`, { organization, user: person }) };
  });
}
