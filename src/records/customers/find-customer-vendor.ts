import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { classify } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';

const referenceTo = ({ modelName, id }: BaseModel) => `${classify(modelName)}|${id}`;

/** The entry of a branch or a trucker in a customer's books: the one held, else the server's, else a new one. */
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

  const filter = { organization: referenceTo(customer), partner: referenceTo(partner) };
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
