import { useService } from '@core/services/use-service';
import type { ComputedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays, type Day } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { SummaryPlan } from './records/summary-plan';
import { SUMMARY_PLAN } from './summary-query';

/** Night work often runs late. For these hours after its planned end, it still counts as going on. */
export const MOST_HOURS_LATE = 3;

const PLANNED_END_QUERY: Query = {
  include: 'job-production-plan-segments',
  meta: { job_production_plan: 'span_hours' },
};

/**
 * Loads the plans that began before today and whose work still goes on. A screen shows them beside today's own plans, which do not wait
 * for them. If the screen shows another `day` than today, there are none. `narrow` returns those of the plans that concern the screen.
 */
export function useStillGoingOn(
  day: Maybe<Day>,
  planFilter: Readonly<Record<string, string | undefined>>,
  query = PLANNED_END_QUERY,
  narrow?: (plans: SummaryPlan[]) => Flow<SummaryPlan[]>,
): ComputedTask<SummaryPlan[]> {
  const queryAll = useService(QueryAll);
  const clock = useService(Clock);
  const { today } = useService(NavHierarchy);

  return useComputedTask([day === today, today, planFilter], function* ([isToday]) {
    if (!isToday) return [];

    const plans = yield* queryAll.perform(SUMMARY_PLAN, {
      ...query,
      filter: {
        ...planFilter,
        status: 'approved',
        practically_start_on: today,
        start_on_max: addDays(today, -1),
      },
    });
    const goingOn = plans.filter(({ plannedEnd: end }) =>
      isBefore(clock.now(), end && addHours(end, MOST_HOURS_LATE)),
    );
    return narrow && goingOn.length > 0 ? yield* narrow(goingOn) : goingOn;
  });
}
