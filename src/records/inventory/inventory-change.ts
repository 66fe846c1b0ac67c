import { belongsTo, number, dateTime, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

export interface StockMovement {
  /** Negative when it lowers the stock. */
  amount_tons: Numeric;
  transaction_at: string;
  /** What it is made up of: planned loads, or tickets. */
  details?: readonly { source_kind: string; source_type: string; source_id: Numeric }[];
}

/** The server's forecast of a stock, from the latest estimate up to `estimateAt`. Saving one asks for it. */
export class InventoryChange extends record('inventory-change', {
  estimateAt: dateTime,
  materialSite: belongsTo('material-site'),
  materialType: belongsTo('material-type'),

  forecastStartAt: dateTime,
  calculatedAt: dateTime,
  details: list<StockMovement>(),
  startingAmountTons: number,
  endingAmountTons: number,
  mostRecentInventoryEstimate: belongsTo('inventory-estimate'),
}) {
  get displayAt() {
    return this.estimateAt;
  }
}
