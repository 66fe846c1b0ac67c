import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { TEMPLATE_PLAN } from '@features/plans/templates/job-production-plan-templates-loader';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { isCalledOff } from '@records/plans/status/is-called-off';

export interface Job {
  customerId: Maybe<string>;
  jobName: Maybe<string>;
  jobNumber: Maybe<string>;
}

/**
 * Returns the days on which the job has a plan already. A colleague may have copied it there, and with a second copy, twice the trucks
 * would come.
 */
export function usePlannedDays(job: Maybe<Job>, days: readonly Day[]): ReadonlySet<Maybe<Day>> {
  const queryAll = useService(QueryAll);
  const { customerId, jobName, jobNumber } = job ?? {};
  const sortedDays = days.toSorted();

  const plans = useComputedTask(
    [customerId, jobName, jobNumber, sortedDays[0], sortedDays.at(-1)] as const,
    function* ([customer, name, number, startOnMin, startOnMax]) {
      // Without a number, two plans of the same name may be two jobs.
      if (!customer || !name || !number || !startOnMin) return [];

      return yield* queryAll.perform(TEMPLATE_PLAN, {
        filter: {
          customer,
          job_name: name,
          job_number: number,
          'is-template': false,
          'start-on-min': startOnMin,
          'start-on-max': startOnMax,
        },
        only: (plan) => plan.jobNumber === number && !isCalledOff(plan),
      });
    },
  );

  return new Set(plans.value?.map(({ startOn }) => startOn));
}
