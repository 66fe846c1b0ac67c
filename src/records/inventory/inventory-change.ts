import { belongsTo, number, dateTime, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

/** Planned loads, or a ticket. */
interface StockSource {
  source_kind: string;
  source_type: string;
  source_id: Numeric;
}

/** A movement names its source itself, or lists several. */
export interface StockMovement extends Partial<StockSource> {
  /** Negative when it lowers the stock. */
  amount_tons: Numeric;
  transaction_at: string;
  details?: readonly StockSource[];
}

/** Returns the parts of a movement, such as its plans or tickets. */
export function sourcesOf({
  details = [],
  source_kind,
  source_type,
  source_id,
}: StockMovement): StockSource[] {
  const own = source_kind && source_type && source_id ? [{ source_kind, source_type, source_id }] : [];

  return [...own, ...details];
}

/** The server's forecast of a stock, from the latest estimate up to `estimateAt`. Saving one asks for it. */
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
