import type { PlanStatus } from './plan-statuses';

export function isCalledOff({ status }: { readonly status: PlanStatus | null | undefined }): boolean {
  return status === 'cancelled' || status === 'abandoned' || status === 'scrapped';
}
