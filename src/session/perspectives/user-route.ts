import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { pageTitle } from '../layout/title-bar';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import { userIdFromRoute } from '../navigation/user-id-from-route';
import { SessionUser } from '../user/session-user';

/** The meta keys that a user's pages show. Each save asks for them again. */
export const USER_META =
  'is_driver_on_active_shift,is_transmitting_location,current_user_can_update,is_driver,is_laborer,is_generating_notification_posts';

/** The route around all pages of one user. It admits everybody, because the server decides which users somebody may see. */
export class UserRoute extends Route {
  private readonly store = this.use(Store);

  override behaviours = [pageTitle(() => this.use(NavHierarchy).user?.name)];

  override modelTask = modelTask(
    this,
    { preload: () => this.store.peek('user', this.id) },
    function* (): Flow<RecordOf<'user'>> {
      this.use(NavHierarchy).userId = this.id;

      const user = yield* this.store.find('user', this.id, {
        reload: true,
        include: 'memberships,memberships.organization,trucker-referrals,trucker-referrals.trucker',
        meta: { user: USER_META },
      });

      yield* orIfFailed(this.loadBranchesOf(user), undefined);
      return user;
    },
  );

  /** Never "me". */
  get id(): string {
    return userIdFromRoute(this, this.use(SessionUser)) ?? '';
  }

  override deactivate(): void {
    this.use(NavHierarchy).userId = null;
  }

  /** Loads the branches together. Otherwise, the views would read them one by one. */
  private *loadBranchesOf(user: RecordOf<'user'>): Flow {
    const memberships = yield* user.load('memberships');
    const organizations = compact(
      yield* all(memberships.map((membership) => membership.load('organization'))),
    );

    const ids = uniq(compact(organizations.map((each) => ('brokerId' in each ? each.brokerId : null))));
    if (ids.length > 0)
      yield* this.use(QueryAll).perform('broker', {
        filter: { id: ids.join(',') },
        page: { limit: ids.length },
        loadSinglePage: true,
      });
  }
}
