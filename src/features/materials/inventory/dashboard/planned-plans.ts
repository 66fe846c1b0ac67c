import { uniq } from '@lib/lists/uniq';
import { type StockMovement, sourcesOf } from '@records/inventory/inventory-change';

/** The plans behind a forecast movement. */
export function plannedPlanIds(movement: StockMovement): string[] {
  return uniq(
    sourcesOf(movement)
      .filter((source) => source.source_kind === 'planned' && source.source_type === 'JobProductionPlan')
      .map((source) => String(source.source_id)),
  );
}
