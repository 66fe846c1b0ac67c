import type { Maybe } from '@lib/values/presence';
import type {
  PhaseRevenueItemEstimates,
  RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';

/** Returns an estimate set's first entry for the phase of an item. It may belong to another revenue item of that phase. */
export function firstEstimatesInPhase(
  { projectPhaseId }: { projectPhaseId: Maybe<string> },
  estimateSet: Maybe<{ effectiveEstimates: Maybe<readonly RevenueItemEstimates[]> }>,
): PhaseRevenueItemEstimates | undefined {
  return estimateSet?.effectiveEstimates
    ?.flatMap((entry) => entry.project_phase_revenue_item_estimates)
    .find((entry) => String(entry.project_phase_id) === projectPhaseId);
}
