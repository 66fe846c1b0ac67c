import type { LinkTarget } from '@core/router/link-target';
import type { Day } from '@lib/dates/day';

/** Clears the list's last search. Otherwise it would hide plans of the linked days. */
const NO_SEARCH = {
  jobNameOrNumber: null,
  hasJobProductionPlanSegmentDescriptionLike: null,
  referenceData: null,
  jobSite: null,
};

/** Links to the plan list of the branch or customer in view, for one day or a range. */
export function planListLink(startOn: Day, endOn?: Day): LinkTarget {
  return {
    to: '~job-production-plans',
    query: { startOn, endOn: endOn ?? null, statuses: null, others: null, ...NO_SEARCH },
  };
}

/** Clears the planning board's last search, for the same reason. */
const NO_BOARD_SEARCH = { 'job-name-or-number': null, status: null, window: null, others: null };

/** Links to the planning board of the branch or customer in view. Without a last day, the board shows two weeks. */
export function planningBoardLink(startOn: Day, endOn?: Day): LinkTarget {
  return {
    to: '~job-production-plans.schedule',
    query: { 'start-on': startOn, 'end-on': endOn ?? null, ...NO_BOARD_SEARCH },
  };
}
