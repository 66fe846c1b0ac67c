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
