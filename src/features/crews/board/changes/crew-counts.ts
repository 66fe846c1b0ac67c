import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { isObject } from '@lib/values/objects';

/** Returns how many people and machines a plan needs, and how many of them it has. The server counts them. */
export function crewCountsOf(plan: CrewPlan): { assigned: number; total: number } {
  const counts: unknown = plan.meta.crew_requirement_counts;
  const kinds = isObject(counts) ? Object.values(counts).filter(isObject) : [];
  const sumOf = (key: string) => kinds.reduce((sum, kind) => sum + (Number(kind[key]) || 0), 0);

  return { assigned: sumOf('assigned'), total: sumOf('total') };
}
