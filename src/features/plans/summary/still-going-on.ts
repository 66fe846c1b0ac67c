import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays, type Day } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { SummaryPlan } from './records/summary-plan';
import { SUMMARY_PLAN } from './summary-query';

/** A night's work often runs late, and its trucks still load. */
const MOST_HOURS_LATE = 3;

/** The filter for plans whose work began before a day and reaches into it. */
export const carriedOverTo = (day: Day) => ({
  practically_start_on: day,
  start_on_max: addDays(day, -1),
});

/** What tells when a plan's work ends. */
const END: Query = {
  include: 'job-production-plan-segments',
  meta: { job_production_plan: 'span_hours' },
};

/** The plans that began before today and whose work still goes on. What shows today has them beside today's own. */
export function* loadStillGoingOn(
  owner: Pick<Owner, 'use'>,
  of: Readonly<Record<string, string | undefined>>,
  query = END,
): Flow<SummaryPlan[]> {
  const plans = yield* owner.use(QueryAll).perform(SUMMARY_PLAN, {
    ...query,
    filter: { ...of, status: 'approved', ...carriedOverTo(owner.use(NavHierarchy).today) },
  });

  return plans.filter(({ plannedEnd }) =>
    isBefore(owner.use(Clock).now(), plannedEnd && addHours(plannedEnd, MOST_HOURS_LATE)),
  );
}
