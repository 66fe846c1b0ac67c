import type { Flow } from '@core/tasks/run';
import { lastSegment } from '@lib/labels/key-labels';
import { underscore } from '@lib/text/casing';
import type { HasActualAmounts } from '../projects/has-actual-amounts';

const ACTUAL_AMOUNT_META_ATTRIBUTES = [
  'actual_revenue_amount',
  'actual_cost_amount',
  'actual_profit_amount',
] as const;

/** The `meta` of a request for a type's actual amounts. */
export function actualAmountMeta(type: string): Record<string, string> {
  return { [underscore(lastSegment(type) ?? type)]: ACTUAL_AMOUNT_META_ATTRIBUTES.join(',') };
}

function hasNeededMetaAttributes(record: HasActualAmounts): boolean {
  return ACTUAL_AMOUNT_META_ATTRIBUTES.every((key) => record.meta[key] != null);
}

/** Reloads a project, or a part of one, unless it has all three amounts. */
export function* fetchActualsMeta(record: HasActualAmounts): Flow {
  if (hasNeededMetaAttributes(record)) return;

  yield* record.reload({ meta: actualAmountMeta(record.modelName) });
}
