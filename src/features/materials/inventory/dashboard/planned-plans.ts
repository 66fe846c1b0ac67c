import { uniq } from '@lib/lists/uniq';
import type { StockMovement } from '@records/inventory/inventory-change';

/** The plans behind a forecast movement. */
export function plannedPlanIds({ details = [] }: StockMovement): string[] {
  return uniq(
    details
      .filter((source) => source.source_kind === 'planned' && source.source_type === 'JobProductionPlan')
      .map((source) => String(source.source_id)),
  );
}
