import { compact } from '@lib/values/presence';

/** Each plan once, in the order of the requirements. */
export function plansOf<Plan extends object>(
  requirements: readonly { jobProductionPlan: Plan | null }[],
): Plan[] {
  return [...new Set(compact(requirements.map((requirement) => requirement.jobProductionPlan)))];
}
