import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { CustomerLineupIsBrokered } from '@features/plans/lineups/customer-lineup-is-brokered';
import type { Maybe } from '@lib/values/presence';

/** A customer that never said so has its shifts go through the branch. */
export function* isBrokeredByDefault(owner: Pick<Owner, 'use'>, customerId: Maybe<string>): Flow<boolean> {
  const { defaultCustomerLineupJobScheduleShiftIsBrokered: ask } = owner.use(CustomerLineupIsBrokered);

  return (yield* ask.perform(customerId)) ?? true;
}
