import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { inZone, startOfMinute } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { planZone, type ZonedPlan } from '@records/plans/plan-zone';

type Lineup = RecordOf<'lineup'>;
type Plan = Pick<RecordOf<'job-production-plan'>, 'use' | 'customerId' | 'startAtComputed'> & ZonedPlan;

/** The customer's lineups within whose window a plan starts. */
export function* offeredLineups(plan: Plan): Flow<readonly Lineup[]> {
  const startAt = plan.startAtComputed && inZone(startOfMinute(plan.startAtComputed), planZone(plan)).toISO();
  if (!plan.customerId || !startAt) return [];

  return yield* plan.use(QueryAll).perform('lineup', {
    filter: { customer: plan.customerId, 'start-at-min-max': startAt, 'start-at-max-min': startAt },
  });
}

export function lineupLabel(lineup: Maybe<Pick<Lineup, 'name'>>): string {
  return lineup?.name || 'Unnamed lineup';
}
