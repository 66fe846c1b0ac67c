import { ServerError } from '@core/errors/server-error';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import type { PlanRevenueItem } from './revenue-item-form';

/** The error of a first save, if colleagues have put the same items on the plan since the page was loaded. */
export function rivalError(planItems: readonly PlanRevenueItem[]): ServerError {
  return new ServerError(
    planItems.map(({ quantity, projectPhaseRevenueItem: item }) => {
      const planned = joinPresent([formatQuantity(quantity), item?.projectRevenueItem?.label], ' of ');

      return { detail: `Somebody else has planned ${planned} meanwhile. Save once more to replace it.` };
    }),
  );
}
