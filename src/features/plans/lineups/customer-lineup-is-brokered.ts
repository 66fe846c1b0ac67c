import type { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import type { Maybe } from '@lib/values/presence';
import { CustomerTruckers } from '@records/customers/customer-truckers';

const META_KEY = 'default_lineup_job_schedule_shift_is_brokered';

/** Loads whether a customer's new lineup shifts go through the branch by default. */
export class CustomerLineupIsBrokered extends Service {
  private readonly known = new Map<string, boolean | undefined>();

  /** Queued, so that the shifts of one customer share one request. After a failure, the next call asks again. */
  defaultCustomerLineupJobScheduleShiftIsBrokered = task(
    this,
    { policy: 'enqueue' },
    function* (customerId: Maybe<string>): Flow<boolean | undefined> {
      if (!customerId) return false;

      if (!this.known.has(customerId)) {
        const meta = yield* this.use(Fetch).severalMeta('customer', customerId, META_KEY);
        const isBrokered = meta?.[META_KEY];
        if (meta) this.known.set(customerId, typeof isBrokered === 'boolean' ? isBrokered : undefined);
      }

      return this.known.get(customerId);
    },
  );
}

/**
 * Returns true if the shift goes through the branch. This is so unless the customer has chosen otherwise and the trucker works
 * for it directly. In an outage this fails, because a guess could charge the wrong company.
 */
export function* isBrokeredByDefault(
  owner: Pick<Owner, 'use'>,
  customerId: Maybe<string>,
  truckerId?: Maybe<string>,
): Flow<boolean> {
  const { defaultCustomerLineupJobScheduleShiftIsBrokered: ask } = owner.use(CustomerLineupIsBrokered);
  if (!customerId || ((yield* ask.perform(customerId)) ?? true)) return true;

  return (
    !!truckerId &&
    !(yield* owner.use(CustomerTruckers).getIsCustomerTruckerTask.perform(customerId, truckerId))
  );
}
