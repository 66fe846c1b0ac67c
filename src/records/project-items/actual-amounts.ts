import type { Flow } from '@core/tasks/run';
import { lastSegment } from '@lib/labels/key-labels';
import { underscore } from '@lib/text/casing';
import type { HasActualAmounts } from '../projects/has-actual-amounts';

const ACTUAL_AMOUNT_META_ATTRIBUTES = [
  'actual_revenue_amount',
  'actual_cost_amount',
  'actual_profit_amount',
] as const;

/** Returns the `meta` of a query that asks for the actual amounts of a type. */
export function actualAmountMeta(type: string): Record<string, string> {
  return { [underscore(lastSegment(type) ?? type)]: ACTUAL_AMOUNT_META_ATTRIBUTES.join(',') };
}

function hasNeededMetaAttributes(record: HasActualAmounts): boolean {
  return ACTUAL_AMOUNT_META_ATTRIBUTES.every((key) => record.meta[key] != null);
}

/** Loads the revenue, cost and profit of a project or of one of its parts, unless all three are loaded already. */
export function* fetchActualsMeta(record: HasActualAmounts): Flow {
  if (hasNeededMetaAttributes(record)) return;

  yield* record.reload({ meta: actualAmountMeta(record.modelName) });
}
