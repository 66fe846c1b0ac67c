import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { CostCodeAllocationForm } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import { groupToMap } from '@lib/lists/group-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { storedLineItems } from './save-line-items';

const SHARE_DECIMALS = 6;

const ALLOCATION_INCLUDES = [
  'time-sheet-cost-code-allocation',
  'time-sheet-line-items.cost-code',
  'time-sheet-line-items.project-cost-classification',
];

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

/**
 * Saves how the sheet's hours are shared over the cost codes, and returns whether they have any. It reads the sheet again first,
 * because a colleague may have added hours.
 */
export function* saveCostCodeShares(timeSheet: TimeSheet): Flow<boolean> {
  yield* timeSheet.reload({ include: ALLOCATION_INCLUDES });

  const allocation = new CostCodeAllocationForm(timeSheet.app, {
    subjectModelName: 'time-sheet',
    subjectIds: [timeSheet.id],
    costCodeAllocation: { details: costCodeShares(storedLineItems(timeSheet)) },
    overrulesOthers: true,
  });

  yield* (allocation.isValid ? allocation.saveTask : allocation.destroyTask).perform();
  return allocation.isValid;
}
