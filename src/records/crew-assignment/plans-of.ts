import { compact } from '@lib/values/presence';

/** Returns the plans of some crew requirements, without repeats. */
export function plansOf<Plan extends object>(
  requirements: readonly { jobProductionPlan: Plan | null }[],
): Plan[] {
  return [...new Set(compact(requirements.map((requirement) => requirement.jobProductionPlan)))];
}
