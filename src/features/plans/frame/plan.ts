import type { RecordOf } from '@core/store/record-types';

export type Plan = RecordOf<'job-production-plan'>;

export interface PlanProps {
  plan: Plan;
}

export function canUserEdit(plan: Plan): boolean {
  return plan.meta.current_user_can_update ?? false;
}
