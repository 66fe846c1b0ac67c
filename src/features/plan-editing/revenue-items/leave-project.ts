import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { tryDelete } from '@data/persistence/try-save';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { countOf } from '@lib/text/pluralize';
import { Confirm } from '@ui/overlays/confirm';

/** After a plan has got another project: its work goes on counting towards the revenue items of the former one while it has them. */
export function* leaveProject(plan: Plan): Flow {
  const items = yield* orIfFailed(plan.use(PlanParts).revenueItems(plan.id).load(), []);
  const former = items.filter(({ projectPhaseRevenueItem: item }) => {
    const projectId = item?.projectPhase?.projectId;
    return !!projectId && projectId !== plan.projectId;
  });
  if (former.length === 0) return;

  const isMeant = yield* plan.use(Confirm).ask({
    title: 'Remove the former project’s revenue items?',
    message: `The plan still counts towards ${countOf(former.length, 'revenue item')} of the former project.`,
    confirmLabel: 'Remove',
    cancelLabel: 'Keep',
  });
  if (isMeant) yield* tryDelete(former);
}
