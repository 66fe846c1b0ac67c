import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { tryDelete } from '@data/persistence/try-save';
import type { Plan } from '@features/plans/editor/plan-editor';
import { countOf } from '@lib/text/pluralize';
import { Confirm } from '@ui/overlays/confirm';

/**
 * Call after a plan has got another project. If the plan still counts towards revenue items of the former project, this offers
 * to remove them.
 */
export function* leaveProject(plan: Plan): Flow {
  const load = plan.use(QueryAll).perform('job-production-plan-project-phase-revenue-item', {
    filter: { job_production_plan: plan.id },
    include: 'job-production-plan,project-phase-revenue-item.project-phase.project',
    only: ({ jobProductionPlanId }) => jobProductionPlanId === plan.id,
  });
  const former = (yield* orIfFailed(load, [])).filter(({ projectPhaseRevenueItem: item }) => {
    const projectId = item?.projectPhase?.projectId;
    return !!projectId && projectId !== plan.projectId;
  });
  if (former.length === 0) return;

  const isConfirmed = yield* plan.use(Confirm).ask({
    title: 'Remove the former project’s revenue items?',
    message: `The plan still counts towards ${countOf(former.length, 'revenue item')} of the former project.`,
    confirmLabel: 'Remove',
    cancelLabel: 'Keep',
  });
  if (isConfirmed) yield* tryDelete(former);
}
