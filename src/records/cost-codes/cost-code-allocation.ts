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

/** Splits the cost of a time card, a time sheet or a ticket over cost codes. Assign new `details` to edit it. */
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

  /** As text, like every other id. */
  get costCodeIdsViaDetails(): string[] {
    return this.details.flatMap(({ cost_code_id: id }) => (id ? [String(id)] : []));
  }

  /** 1 when it is complete. Rounded, so that 0.1 and 0.2 make exactly 0.3. */
  get percentageTotal(): number {
    return roundTo(sumBy(this.details, 'percentage'), SHARE_DECIMALS);
  }
}
