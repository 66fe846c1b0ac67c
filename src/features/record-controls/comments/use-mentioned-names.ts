import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

const MENTION = /(?<!\w)@(\w+)/g;

/** Returns the names of the users whom a text mentions. With `knownNames`, nothing is loaded. */
export function useMentionedNames(
  text: string,
  knownNames: readonly string[] | undefined,
): readonly string[] {
  const store = useService(Store);
  const mentions = knownNames ? [] : uniq([...text.matchAll(MENTION)].map(([, name]) => name));

  const found = useComputedTask(mentions, function* (words) {
    const names = [];

    for (const name of words) {
      // Without the names, the comment is as readable. So a user who may not search people is not told of it.
      const users = yield* orIfFailed(store.query('user', { filter: { name } }), []);
      names.push(...users.map((user) => user.name));
    }

    return uniq(compact(names));
  });

  return knownNames ?? found.value ?? [];
}
