import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { SessionUser } from '@session/user/session-user';

export class BusinessUnitsRoute extends Route {
  override modelTask = modelTask(this, function* () {
    return yield* this.use(QueryAll).perform('business-unit', {
      filter: { broker: this.param('branch_id') },
      sort: 'company-name',
    });
  });

  get currentUserCanCreate(): boolean {
    return this.use(SessionUser).resolve(['isAdmin', 'isManagerMemberOfBranch']);
  }
}
