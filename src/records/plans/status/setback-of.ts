import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import { isCalledOff } from './is-called-off';
import { OPEN_STATUSES, type PlanStatus } from './plan-statuses';

interface HoldablePlan {
  readonly status: Maybe<PlanStatus>;
  readonly isOnHold: Maybe<boolean>;
}

/**
 * Use this beside the plan's status, which already says "Cancelled". After the work, a hold that nobody has ended does not count.
 */
export function isOpenAndOnHold({ status, isOnHold }: HoldablePlan): boolean {
  return !!isOnHold && OPEN_STATUSES.has(status);
}

/** Says why nobody should come to a plan's work, or not yet: "Cancelled", "Scrapped" or "On hold". */
export function setbackOf(plan: Maybe<HoldablePlan>): string | undefined {
  if (!plan) return undefined;
  if (isCalledOff(plan)) return formatKey(plan.status);

  return isOpenAndOnHold(plan) ? 'On hold' : undefined;
}
