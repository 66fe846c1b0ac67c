import type { Run } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import type { Day } from '@lib/dates/day';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';
import { STANDING_STATUSES } from '@records/plans/status/plan-statuses';

// oxfmt-ignore
const SHARED_INCLUDES = [
  'resource', 'resource-classification', 'job-production-plan', 'job-production-plan.customer',
  'job-production-plan.customer.broker', 'equipment-requirements', 'equipment-requirements.resource',
];

const INCLUDES = {
  labor: [...SHARED_INCLUDES, 'equipment-requirements.resource-classification', 'user'],
  equipment: [...SHARED_INCLUDES, 'time-sheet'],
};

export const startingOn = ({ startOn, endOn }: { startOn: Day; endOn: Day }) => ({
  'start-on-effective-min': startOn,
  'start-on-effective-max': endOn,
});

export function loadSchedule(
  queryAll: QueryAll,
  kind: CrewType,
  { filter, meta }: Pick<Query, 'filter' | 'meta'>,
): Run<AssignableRequirement[]> {
  return queryAll.perform(`crew-assignment-only.${kind}-requirement`, {
    // Includes plans that are not submitted yet, because they keep their people from other work.
    filter: { job_production_plan_status: STANDING_STATUSES.text, ...filter },
    meta,
    include: INCLUDES[kind],
  });
}
