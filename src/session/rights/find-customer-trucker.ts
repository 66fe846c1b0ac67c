import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';

/** Returns the link between the trucker and one of the memberships' customers, if the trucker works with any of them. */
export function* findCustomerTrucker(
  store: Store,
  memberships: readonly { organizationId: string | null }[],
  truckerId: string,
): Flow<RecordOf<'customer-trucker'> | undefined> {
  // An empty filter would return every customer's links.
  const customerIds = compact(memberships.map(({ organizationId }) => organizationId));
  if (customerIds.length === 0) return undefined;

  const [link] = yield* store.query('customer-trucker', {
    filter: { customer: customerIds.join(','), trucker: truckerId },
  });
  return link;
}
