import { Route } from '@core/router/route';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

/** The page of one laborer. The address has the user's id, because a person has a record for each classification. */
export class LaborerRoute extends Route {
  override behaviours = [
    pageTitle(() => this.use(Store).peek('user', this.param('user_id'))?.name ?? 'Laborer'),
  ];

  override modelTask = modelTask(this, function* () {
    const userId = this.param('user_id');

    return yield* all({
      user: this.use(Store).find('user', userId, {
        reload: true,
        include: 'user-credentials.user-credential-classification,resource-unavailabilities.created-by',
      }),
      laborers: this.use(QueryAll).perform('laborer', {
        filter: { organization: `Customer|${this.param('customer_id')}`, user: userId },
        include: 'user,organization,labor-classification,craft-class,business-unit-laborers.business-unit',
        only: (laborer) => laborer.userId === userId,
      }),
    });
  });
}
