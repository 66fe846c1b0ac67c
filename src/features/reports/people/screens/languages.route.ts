import { Route } from '@core/router/route';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { languageLineItems } from '../language-summary';

const KINDS = ['customer', 'trucker', 'developer', 'material-supplier'] as const;
/** Keeps the address of a request for all branches' organizations well within what servers accept. */
const ORGANIZATIONS_PER_REQUEST = 100;

export class LanguagesRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);
    const userLanguages = yield* queryAll.perform('user-language', {
      filter: { is_default: true },
      include: 'language,user,user.memberships,user.memberships.broker',
    });
    const memberships = userLanguages.flatMap(({ user }) => user?.memberships ?? []);

    const loads = KINDS.flatMap((kind) => {
      const ids = memberships
        .filter(({ modelName }) => modelName === `${kind}-membership`)
        .map(({ organizationId }) => organizationId);

      return chunk(uniq(compact(ids)), ORGANIZATIONS_PER_REQUEST).map((group) =>
        queryAll.perform(kind, { filter: { id: group.join(',') } }),
      );
    });
    yield* all(loads);

    return languageLineItems(userLanguages);
  });
}
