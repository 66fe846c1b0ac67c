import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { Fetch } from '@data/persistence/fetch';
import type { Maybe } from '@lib/values/presence';

/** Returns the filter that finds a user's places on crews: "Laborer|7+9". Each customer has its own record of a person. */
export function* laborerReferenceOf(
  owner: Pick<Owner, 'use'>,
  user: Maybe<string>,
): Flow<string | undefined> {
  // A blank filter would bring every laborer.
  if (!user) return undefined;

  const ids = yield* owner.use(Fetch).idsForFilter('laborer', { user });

  return ids.length > 0 ? `Laborer|${ids.join('+')}` : undefined;
}
