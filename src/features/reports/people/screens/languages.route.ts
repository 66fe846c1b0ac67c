/*
 * Loads the default language choices with their users and memberships, then the organizations
 * behind those memberships, and finally flattens everything into line items.
 */
import { Route } from '@core/router/route';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { languageLineItems } from '../language-summary';

/**
 * Organizations are fetched per kind, since each kind is queried by its own model name. Branches
 * are not among them because the first query already includes each membership's broker.
 */
const KINDS = ['customer', 'trucker', 'developer', 'material-supplier'] as const;

export class LanguagesRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);
    const userLanguages = yield* queryAll.perform('user-language', {
      filter: { is_default: true },
      include: 'language,user,user.memberships,user.memberships.broker',
    });
    const memberships = userLanguages.flatMap(({ user }) => user?.memberships ?? []);

    const loads = KINDS.map((kind) => {
      const ids = memberships
        .filter(({ modelName }) => modelName === `${kind}-membership`)
        .map(({ organizationId }) => organizationId);

      return queryAll.byIds(kind, uniq(compact(ids)));
    });
    // The line items read each membership's organization, and through it the branch, so they must
    // not be built before these loads have finished.
    yield* all(loads);

    return languageLineItems(userLanguages);
  });
}
