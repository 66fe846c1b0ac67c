import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/frame/plan';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';

/** Few plans for each request, because the response for a single plan is large. */
const PLANS_PER_REQUEST = 5;

const UNITS = 'job-production-plan-service-type-unit-of-measures';

const PLAN_INCLUDES = [
  'planner',
  UNITS,
  `${UNITS}.service-type-unit-of-measure`,
  `${UNITS}.service-type-unit-of-measure.unit-of-measure`,
  'zombie-job',
];

const TENDER_INCLUDES = [
  '',
  '.seller',
  '.buyer',
  '.rates',
  '.rates.trailer-classifications',
  '.rates.material-types',
  '.rates.service-type-unit-of-measure',
  '.rates.service-type-unit-of-measure.service-type',
  '.rates.service-type-unit-of-measure.unit-of-measure',
];

/** The plans that are approved or complete, with their tenders and rates. */
export function* loadPlanTenders(
  queryAll: QueryAll,
  planIds: readonly string[],
  canSeeBrokerTenders: boolean,
): Flow<readonly Plan[]> {
  const kinds = canSeeBrokerTenders ? ['customer', 'broker'] : ['customer'];
  const tenders = kinds.flatMap((kind) => TENDER_INCLUDES.map((path) => `zombie-job.${kind}-tenders${path}`));
  const plans: Plan[] = [];

  for (const ids of chunk(planIds, PLANS_PER_REQUEST)) {
    const filter = { id: ids.join(','), status: APPROVED_STATUSES.text };
    plans.push(
      ...(yield* queryAll.perform('job-production-plan', {
        filter,
        include: [...PLAN_INCLUDES, ...tenders],
      })),
    );
  }

  return uniq(plans);
}
