import type { Maybe } from '@lib/values/presence';
import { CALLED_OFF_STATUSES, type PlanStatus } from './plan-statuses';

export function isCalledOff({ status }: { readonly status: Maybe<PlanStatus> }): boolean {
  return CALLED_OFF_STATUSES.has(status);
}
