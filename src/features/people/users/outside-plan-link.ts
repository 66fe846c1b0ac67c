import type { LinkTarget } from '@core/router/link-target';

/** Returns the link to a plan, for pages that do not belong to its customer. */
export function outsidePlanLink(plan: {
  id: string;
  brokerId: string | null;
  customerId: string | null;
}): LinkTarget | undefined {
  const { id, brokerId, customerId } = plan;
  if (!brokerId || !customerId) return undefined;

  return {
    to: 'browse.branches.show.customers.show.job-production-plans.show',
    params: { branch_id: brokerId, customer_id: customerId, job_production_plan_id: id },
  };
}
