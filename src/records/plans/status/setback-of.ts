import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import { isCalledOff } from './is-called-off';
import { OPEN_STATUSES, type PlanStatus } from './plan-statuses';

/** Says why nobody should come to a plan's work, or not yet: "Cancelled", "Scrapped" or "On hold". */
export function setbackOf(
  plan: Maybe<{ readonly status: Maybe<PlanStatus>; readonly isOnHold: Maybe<boolean> }>,
): string | undefined {
  if (!plan) return undefined;
  if (isCalledOff(plan)) return formatKey(plan.status);

  return plan.isOnHold && OPEN_STATUSES.has(plan.status) ? 'On hold' : undefined;
}
