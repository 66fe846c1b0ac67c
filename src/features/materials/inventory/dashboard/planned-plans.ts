import { uniq } from '@lib/lists/uniq';
import { type StockMovement, sourcesOf } from '@records/inventory/inventory-change';

/** Returns the ids of the plans that cause a movement of the forecast. */
export function plannedPlanIds(movement: StockMovement): string[] {
  return uniq(
    sourcesOf(movement)
      .filter((source) => source.source_kind === 'planned' && source.source_type === 'JobProductionPlan')
      .map((source) => String(source.source_id)),
  );
}
