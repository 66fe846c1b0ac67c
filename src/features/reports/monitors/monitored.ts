import type { Params } from '@core/router/route-name';

/**
 * Returns the filter for the organization in the address: `{ customer: '7' }`. An administrator's monitor has no organization, so
 * its filter is empty.
 */
export function monitoredFilter({ branch_id, customer_id, trucker_id }: Params): Record<string, string> {
  if (trucker_id) return { trucker: trucker_id };
  if (customer_id) return { customer: customer_id };

  return branch_id ? { broker: branch_id } : {};
}

/** Returns the level that gives one row for the organization in the address: "customer". */
export function monitoredLevel(params: Params): string {
  return Object.keys(monitoredFilter(params))[0] ?? 'broker';
}
