import type { Run } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import { uniq } from '@lib/lists/uniq';

/** Reloads a customer's metadata: the keys that it has already, and the given ones. */
export function reloadCustomerMeta<Customer extends BaseModel>(
  customer: Customer,
  ...extraKeys: string[]
): Run<Customer> {
  return customer.reload({ meta: { customer: uniq([...Object.keys(customer.meta), ...extraKeys]) } });
}
