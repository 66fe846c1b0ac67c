import { groupToMap } from '@lib/lists/group-by';
import { sortByDescending } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { Cancellation } from './records/cancellations-report';

export const SUMMARIES = {
  Reason: (change) => change.jobProductionPlanCancellationReasonType?.name,
  // The year tells two Januaries apart, because the chosen days may cover more than a year.
  Month: ({ jobProductionPlan: plan }) => plan?.startOn && `${plan.month} ${plan.startOn.slice(0, 4)}`,
  Planner: (change) => change.jobProductionPlan?.planner?.name,
  Project: (change) => change.jobProductionPlan?.project?.name,
  User: (change) => change.changedBy?.name,
} satisfies Record<string, (change: Cancellation) => Maybe<string>>;

export type SummaryBy = keyof typeof SUMMARIES;

/** Counts the cancellations of each group. The largest group comes first, but months stay in the order of the cancellations. */
export function summarize(cancellations: readonly Cancellation[], by: SummaryBy) {
  const groups = groupToMap(cancellations, (change) => SUMMARIES[by](change) || 'None');
  const counts = [...groups].map(([name, { length }]) => ({ name, count: length }));

  return by === 'Month' ? counts : sortByDescending(counts, 'count');
}
