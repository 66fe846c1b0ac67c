import type { LinkTarget } from '@core/router/link-target';
import type { Maybe } from '@lib/values/presence';
import { CUSTOMER } from '@session/navigation/perspectives';

/** Links to the page of a plan, on the screens of its branch or its customer. A light copy of the plan will do. */
export function planLink(
  plan: { readonly id: string; readonly customerId: Maybe<string> },
  screen: 'show' | 'show.edit' = 'show',
): LinkTarget {
  return {
    to: `${CUSTOMER}.job-production-plans.${screen}`,
    params: { customer_id: plan.customerId ?? '', job_production_plan_id: plan.id },
  };
}
