import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

/**
 * Returns the record with a trucker's or a branch's id in a customer's accounting system. If neither the store nor the
 * server has one, this returns a new one.
 */
export function* findCustomerVendor(
  customer: Maybe<RecordOf<'customer'>>,
  partner: Maybe<RecordOf<'broker' | 'trucker'>>,
): Flow<RecordOf<'customer-vendor'> | undefined> {
  if (!customer?.id || !partner?.id) return undefined;

  const store = customer.use(Store);
  const isTheirs = (vendor: RecordOf<'customer-vendor'>) =>
    vendor.getValue('organization') === customer && vendor.getValue('partner') === partner;
  const held = store.peekAll('customer-vendor').find(isTheirs);
  if (held) return held;

  const filter = {
    organization: referenceTo({ type: customer.modelName, id: customer.id }),
    partner: referenceTo({ type: partner.modelName, id: partner.id }),
  };
  const [found] = yield* customer.use(QueryAll).perform('customer-vendor', {
    filter,
    include: 'organization,partner',
    only: isTheirs,
  });
  if (found) return found;

  const vendor = store.create('customer-vendor');
  vendor.pointAt('organization', customer);
  vendor.pointAt('partner', partner);
  return vendor;
}
