import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { Fetch } from '@data/persistence/fetch';
import type { Maybe } from '@lib/values/presence';

/**
 * Returns the filter that finds a user's crew requirements, such as "Laborer|7+9". A user is another laborer for each customer.
 */
export function* laborerReferenceOf(
  owner: Pick<Owner, 'use'>,
  user: Maybe<string>,
): Flow<string | undefined> {
  // With a blank filter, the server would return all laborers.
  if (!user) return undefined;

  const ids = yield* owner.use(Fetch).idsForFilter('laborer', { user });

  return ids.length > 0 ? `Laborer|${ids.join('+')}` : undefined;
}
