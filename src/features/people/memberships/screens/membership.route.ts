import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { Membership } from '@records/memberships/membership';
import { pageTitle } from '@session/layout/title-bar';
import { MembershipAreaRoute } from './membership-area.route';

const QUERY = {
  include: [
    'user',
    'organization',
    'user.resource-unavailabilities',
    'user.resource-unavailabilities.created-by',
    'user.resource-unavailabilities.file-attachments',
    'user.resource-unavailabilities.file-attachments.created-by',
  ].join(','),
  meta: { user: 'is_driver_on_active_shift,is_transmitting_location,is_driver,current_user_can_update' },
};

/** Loads the membership once for its page and for the screens beneath it. */
export class MembershipRoute extends Route {
  override behaviours: Behaviour[] = [
    pageTitle(
      () => this.title,
      () => this.modelTask.value?.user?.name,
    ),
  ];

  override modelTask = modelTask(this, function* (): Flow<Membership> {
    const { area } = this.enclosing(MembershipAreaRoute);
    yield* area.organizationOf(this);

    return yield* this.use(Store).find(`${area.type}-membership`, this.param('membership_id'), {
      ...QUERY,
      reload: true,
    });
  });

  private get title(): Maybe<string> {
    const { type } = this.enclosing(MembershipAreaRoute).area;
    const membership = this.modelTask.value;

    if (type === 'developer') return `Membership #${membership?.id ?? ''}`;
    return type === 'material-supplier' ? null : membership?.user?.name;
  }
}
