import type { RecordOf } from '@core/store/record-types';
import type { EstimateSet } from '@features/projects/figures/project-figures';
import { toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import { ProjectRevenueItem } from '@records/project-items/project-revenue-item';
import type { PhaseRevenueItem, RevenueItem } from './estimate-parent';

type Estimate = RecordOf<
  | 'project-revenue-item-price-estimate'
  | 'project-revenue-item-quantity-estimate'
  | 'project-phase-revenue-item-quantity-estimate'
>;

export type Preference = 'bid' | 'actual';

/**
 * Returns an item's estimate in the project's bid or forecast. If it is missing there, this is the nearest backup set's estimate,
 * unless `isStrict`. Load the items' estimates and the project's estimate sets first.
 */
export function getEstimate(
  item: Maybe<RevenueItem | PhaseRevenueItem>,
  attribute: 'price' | 'quantity',
  preference: Preference,
  isStrict = false,
): Estimate | undefined {
  const revenueItem = item instanceof ProjectRevenueItem ? item : item?.projectRevenueItem;
  const project = revenueItem?.project;
  const estimates: readonly Estimate[] =
    (attribute === 'price' ? revenueItem?.priceEstimates : item?.quantityEstimates) ?? [];
  const set = preference === 'bid' ? project?.bidEstimateSet : project?.actualEstimateSet;

  return isStrict
    ? estimates.find((each) => set && each.projectEstimateSetId === set.id)
    : estimateInEffect(estimates, set);
}

/** Returns an item's estimate in the set. If it is missing there, this is the nearest backup set's estimate. */
export function estimateInEffect<E extends { readonly projectEstimateSetId: Maybe<string> }>(
  estimates: readonly E[],
  set: Maybe<EstimateSet>,
): E | undefined {
  const tried = new Set();

  for (let next = set; next && !tried.has(next); next = next.backupEstimateSet) {
    const { id } = next;
    const found = estimates.find((each) => each.projectEstimateSetId === id);
    if (found) return found;

    tried.add(next);
  }

  return undefined;
}

export function estimatedMean(...args: Parameters<typeof getEstimate>): number | null {
  return toNumber(getEstimate(...args)?.estimate?.mean);
}
