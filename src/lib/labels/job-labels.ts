import type { Day } from '../dates/day';
import { formatDay } from '../dates/format-in-zone';
import { joinPresent } from '../text/join';
import type { Maybe } from '../values/presence';

interface NamedJob {
  id?: Maybe<string>;
  jobName?: Maybe<string>;
  jobNumber?: Maybe<string>;
}

/** "Route 9 Overlay | 24-118", or "#7" when the plan has neither name nor number. */
export function formatJobName(plan: Maybe<NamedJob>): string {
  if (!plan) return '';
  return joinPresent([plan.jobName, plan.jobNumber], ' | ') || (plan.id ? `#${plan.id}` : '');
}

/** Like `formatJobName`, but an unsaved plan reads "No plan". */
export function formatJobLabel(plan: Maybe<NamedJob>): string {
  return plan && !plan.id ? 'No plan' : formatJobName(plan);
}

/** A job has the same name on each of its days: "Route 9 Overlay | 24-118, Mon, Dec 28". */
export function formatDayOfJob(plan: NamedJob & { readonly startOn: Maybe<Day> }): string {
  return joinPresent([formatJobLabel(plan), formatDay(plan.startOn, 'ddd, MMM D')], ', ');
}
