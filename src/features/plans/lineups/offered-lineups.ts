import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { inZone, startOfMinute } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import type { PlanStart } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';

type Lineup = RecordOf<'lineup'>;
export type PlacedPlan = Pick<
  RecordOf<'job-production-plan'>,
  'id' | 'use' | 'customerId' | 'startAtComputed'
> &
  PlanStart;

/** Returns the customer's lineups whose hours include the plan's start. */
export function* offeredLineups(plan: PlacedPlan): Flow<readonly Lineup[]> {
  // A plan without a start time is day work, so this takes noon. Midnight would belong to the night before.
  const start =
    plan.startOn && !plan.startTime ? instantAt(plan.startOn, '12:00', zoneOf(plan)) : plan.startAtComputed;
  const startAt = start && inZone(startOfMinute(start), zoneOf(plan)).toISO();
  if (!plan.customerId || !startAt) return [];

  return yield* plan.use(QueryAll).perform('lineup', {
    filter: { customer: plan.customerId, 'start-at-min-max': startAt, 'start-at-max-min': startAt },
  });
}

export function lineupLabel(lineup: Maybe<Pick<Lineup, 'name'>>): string {
  return lineup?.name || 'Unnamed lineup';
}
