import type { Params } from '@core/router/route-name';

/**
 * Returns the organization of a monitor's address as a summary's filter: `{ customer: '7' }`. An administrator's monitor has no
 * organization, and so no filter.
 */
export function monitoredFilter({ branch_id, customer_id, trucker_id }: Params): Record<string, string> {
  if (trucker_id) return { trucker: trucker_id };
  if (customer_id) return { customer: customer_id };

  return branch_id ? { broker: branch_id } : {};
}

/** The level at which a summary has one row for the organization whose monitor it is. */
export function monitoredLevel(params: Params): string {
  return Object.keys(monitoredFilter(params))[0] ?? 'broker';
}
