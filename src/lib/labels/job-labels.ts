import type { Day } from '../dates/day';
import { formatDay } from '../dates/format-in-zone';
import { joinPresent } from '../text/join';
import type { Maybe } from '../values/presence';

interface NamedJob {
  id?: Maybe<string>;
  jobName?: Maybe<string>;
  jobNumber?: Maybe<string>;
}

/** Returns "Route 9 Overlay | 24-118", or "#7" if the plan has neither a name nor a number. */
export function formatJobName(plan: Maybe<NamedJob>): string {
  if (!plan) return '';
  return joinPresent([plan.jobName, plan.jobNumber], ' | ') || (plan.id ? `#${plan.id}` : '');
}

/** Like `formatJobName`, but returns "No plan" for an unsaved plan. */
export function formatJobLabel(plan: Maybe<NamedJob>): string {
  return plan && !plan.id ? 'No plan' : formatJobName(plan);
}

/** Adds the day, because a job has the same name on each of its days: "Route 9 Overlay | 24-118, Mon, Dec 28". */
export function formatDayOfJob(plan: NamedJob & { readonly startOn: Maybe<Day> }): string {
  return joinPresent([formatJobLabel(plan), formatDay(plan.startOn, 'ddd, MMM D')], ', ');
}
