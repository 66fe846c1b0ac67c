import { isBefore } from '@lib/dates/compare-dates';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { ChartPlan } from '../records/chart-plan';

/** Adds up what was hauled of one of a plan's materials from or to a site. */
export function planActuals(
  plan: ChartPlan | undefined,
  materialTypeId: Maybe<string>,
  materialSiteId: string,
  now: Date,
) {
  const tickets = (plan?.materialTransactions ?? []).filter(
    (ticket) =>
      ticket.isHauled &&
      ticket.materialSiteIds.includes(materialSiteId) &&
      ticket.mostLikelyMatchingPlannedMaterialType?.id === materialTypeId,
  );

  return {
    quantity: Math.round(sumBy(tickets, 'tons')),
    loads: tickets.length,
    /** Whether the plan has started. Before that, it is normal that there are 0 loads. */
    isLoaded: isBefore(plan?.startAt, now),
  };
}
