import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';

/** Loads who gets a customer's new incidents. There is one person for each kind of incident. */
export function loadDefaultAssignees(
  customer: RecordOf<'customer'>,
): Run<RecordOf<'customer-incident-default-assignee'>[]> {
  return customer.use(QueryAll).perform('customer-incident-default-assignee', {
    filter: { customer: customer.id },
    include: 'customer,default-assignee',
  });
}
