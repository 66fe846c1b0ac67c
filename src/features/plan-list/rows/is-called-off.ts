import type { PlanStatus } from '@records/plans/status/plan-statuses';

export function isCalledOff({ status }: { readonly status: PlanStatus | null }): boolean {
  return status === 'cancelled' || status === 'abandoned' || status === 'scrapped';
}
