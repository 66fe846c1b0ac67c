import { belongsTo, number, dateTime, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

/** The plan or ticket that changes a stock. */
interface StockSource {
  source_kind: string;
  source_type: string;
  source_id: Numeric;
}

/** A change of a stock. It has one source of its own, or several in `details`. */
export interface StockMovement extends Partial<StockSource> {
  /** Negative if material leaves the stock. */
  amount_tons: Numeric;
  transaction_at: string;
  details?: readonly StockSource[];
}

/** Returns the plans or tickets behind a change. */
export function sourcesOf({
  details = [],
  source_kind,
  source_type,
  source_id,
}: StockMovement): StockSource[] {
  const own = source_kind && source_type && source_id ? [{ source_kind, source_type, source_id }] : [];

  return [...own, ...details];
}

/** Saving one asks the server how a stock changes between the newest estimate and `estimateAt`. */
export class InventoryChange extends record(
  'inventory-change',
  {
    estimateAt: dateTime,
    materialSite: belongsTo('material-site'),
    materialType: belongsTo('material-type'),

    forecastStartAt: dateTime,
    calculatedAt: dateTime,
    details: list<StockMovement>(),
    startingAmountTons: number,
    endingAmountTons: number,
    mostRecentInventoryEstimate: belongsTo('inventory-estimate'),
  },
  { isInquiry: true },
) {
  get displayAt() {
    return this.estimateAt;
  }
}
