import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { tryDelete, trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plans/editor/plan-editor';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Confirm } from '@ui/overlays/confirm';

const WAGE = 'project-labor-classification';

/**
 * Call after a plan has got another project. Its shifts then get the wages of that project. If the plan still counts towards
 * revenue items of the former one, this offers to remove them.
 */
export function* leaveProject(plan: Plan): Flow {
  yield* changeWages(plan);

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

/**
 * Gives each shift the new project's wage for its labor classification. Otherwise, its hours would be certified at the wage of the
 * former project. If the new project has none, the former wage stays, because the user may have picked the project by mistake.
 * For a new copy, pass `keepsUnmatched: false`. Its form would not offer to remove that wage.
 */
export function* changeWages(plan: Plan, { keepsUnmatched = true } = {}): Flow {
  const loadShifts = plan.reloadRelationship('jobScheduleShifts', {
    include: `${WAGE}.project,${WAGE}.labor-classification`,
  });
  const shifts = (yield* orIfFailed(loadShifts, [])).filter(
    ({ cancelledAt, projectLaborClassification: wage }) =>
      !cancelledAt && wage && wage.projectId !== plan.projectId,
  );
  const loadWages = plan.use(QueryAll).perform(WAGE, {
    ids: { project: shifts.length > 0 ? compact([plan.projectId]) : [] },
    include: 'project,labor-classification',
  });
  const wages = yield* orIfFailed(loadWages, []);
  const wageFor = ({ projectLaborClassification: former }: (typeof shifts)[number]) =>
    wages.find((wage) => wage.laborClassificationId === former?.laborClassificationId);

  const changed = keepsUnmatched ? shifts.filter(wageFor) : shifts;

  yield* trySave(changed, (shift) => ({ projectLaborClassification: wageFor(shift) ?? null }));
}
