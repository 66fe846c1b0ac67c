import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/editor/plan-editor';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { RESOURCE_TYPES, requirementsOf, resourceRequirementIncludes } from '../plan-crew';

/** The relationships that a copy of a crew needs. */
export const CREW_INCLUDE = [
  'planner',
  'customer',
  'broker',
  ...RESOURCE_TYPES.flatMap((type) =>
    resourceRequirementIncludes[type].map((path) => `${type}-requirements.${path}`),
  ),
];

export const WITH_CREW = { include: CREW_INCLUDE, meta: { job_production_plans: 'contacts' } };

/** Returns the latest other plans that pass the filter, with everything that a copy reads. Without a limit, these are all. */
export function findSourcePlans(plan: Plan, filter: object, limit?: number): Run<Plan[]> {
  return plan.use(QueryAll).perform('job-production-plan', {
    filter: { 'not-id': plan.id, ...filter },
    ...WITH_CREW,
    sort: '-start-on',
    ...(limit && { page: { limit }, loadSinglePage: true }),
  });
}

export function sourceTitle(plan: Plan): string {
  return (plan.isTemplate && plan.templateName) || plan.formattedJobName;
}

export function sourceSummary(plan: Plan): string {
  const counts = RESOURCE_TYPES.map((type) => `${requirementsOf(plan, type).length} ${type}`).join(', ');

  return joinPresent(
    [plan.isTemplate ? 'Template' : formatDay(plan.startOn, 'ddd, MMM D'), plan.planner?.name, counts],
    ' · ',
  );
}
