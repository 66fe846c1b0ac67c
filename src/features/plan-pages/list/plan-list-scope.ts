import type { PlanOwner } from '@features/plans/navigation/plan-owner';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import type { Day } from '@lib/dates/day';

/** The organization and the days whose plans a list shows. */
export interface PlanListScope extends PlanOwner {
  readonly startOn: Day;
  readonly endOn: Day | undefined;
  /** The server's filter for the search. Undefined if the list shows its days. */
  readonly search: Readonly<Record<string, string>> | undefined;
  readonly isSearchingAllDays: boolean;
}

/**
 * Returns the server's filter for the days. `key` is "start_on" for the plan's own day, or "practically_start_on" for the day
 * on which the work really falls.
 */
export function daysFilterOf(
  { startOn, endOn, isSearchingAllDays }: PlanListScope,
  key: string,
): Record<string, string> {
  if (isSearchingAllDays) return {};

  return endOn ? { [`${key}_min`]: startOn, [`${key}_max`]: endOn } : { [key]: startOn };
}

/** Returns the days under which a plan is listed. Night work has two. A search lists each plan once. */
export function listedDaysOf(plan: SummaryPlan, { startOn, endOn = startOn, search }: PlanListScope): Day[] {
  if (search) return plan.startOn ? [plan.startOn] : [];

  return plan.activeOnDates.filter((day) => day >= startOn && day <= endOn);
}
