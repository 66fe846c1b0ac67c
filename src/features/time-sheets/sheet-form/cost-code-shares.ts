import type { RecordOf } from '@core/store/record-types';
import { groupToMap } from '@lib/lists/group-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';

const SHARE_DECIMALS = 6;

/** One share, in the form that the server expects in a cost-code allocation. */
export interface CostCodeShare {
  cost_code_id: number;
  percentage: number;
  project_cost_classification_id: number | null;
}

/** Returns each cost code's share of the sheet's hours. The last code gets the rest, so that the shares add up to exactly 1. */
export function costCodeShares(lineItems: readonly RecordOf<'time-sheet-line-item'>[]): CostCodeShare[] {
  const minutes = sumBy(lineItems, 'durationMinutes') || 1;
  const groups = [
    ...groupToMap(
      lineItems.filter(({ costCodeId }) => costCodeId),
      (item) => item.costCodeId,
    ).values(),
  ];
  const shares = groups
    .slice(0, -1)
    .map((items) => roundTo(sumBy(items, 'durationMinutes') / minutes, SHARE_DECIMALS));

  return groups.map(([{ costCodeId, projectCostClassificationId }], index) => ({
    cost_code_id: Number(costCodeId),
    percentage: shares[index] ?? roundTo(1 - sumBy(shares, (share) => share), SHARE_DECIMALS),
    project_cost_classification_id: toNumber(projectCostClassificationId),
  }));
}
