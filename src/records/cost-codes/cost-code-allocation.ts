import { hasMany, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { roundTo } from '@lib/numbers/arithmetic';
import type { Numeric } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';

const SHARE_DECIMALS = 10;

export interface AllocationDetail {
  cost_code_id: Numeric;
  /** A fraction: 0.25 is a quarter. */
  percentage: Numeric;
  project_cost_classification_id?: Numeric | null;
}

/**
 * Splits the cost of a time card, a time sheet or a ticket over several cost codes. To change the split, assign a new list of
 * `details`.
 */
export class CostCodeAllocation extends record(
  'cost-code-allocation',
  {
    details: list<AllocationDetail>(),
    costCodes: hasMany('cost-code', { readOnly: true }),
  },
  { abstract: true },
) {
  get hasCostCodes(): boolean {
    return this.details.length > 0;
  }

  get costCodeIdsViaDetails(): string[] {
    return this.details.flatMap(({ cost_code_id: id }) => (id ? [String(id)] : []));
  }

  /** The sum of all shares, which is 1 when the split is complete. Rounded, because 0.1 + 0.2 is not exactly 0.3. */
  get percentageTotal(): number {
    return roundTo(sumBy(this.details, 'percentage'), SHARE_DECIMALS);
  }
}
