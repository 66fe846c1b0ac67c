import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/editor/plan-editor';
import { canWork } from '@lib/hauling/who-can-work';
import { CrewRequirementForm } from './crew-requirement-form';
import { loadRequirements, requirementsOf } from './plan-crew';
import { switchCrewOn } from './switch-crew-on';

export const FOREMAN = 'Foreman';

/**
 * Puts the user into the plan's first open foreman position, or into a new one.
 * Returns false when they are no laborer of that classification, and so could not be assigned.
 */
export function* setForeman(plan: Plan, userId: string): Flow<boolean> {
  const queryAll = plan.use(QueryAll);

  yield* switchCrewOn(plan);

  const [classification] = yield* queryAll.perform('labor-classification', {
    filter: { name: FOREMAN },
    only: ({ name }) => name === FOREMAN,
  });
  if (!classification) return false;

  // A person has a record with each customer, and may have an old one from before they left and came back.
  const records = yield* queryAll.perform('laborer', {
    filter: { user: userId, labor_classification: classification.id },
    include: 'user,labor-classification,organization',
    only: (each) =>
      canWork(each) && each.userId === userId && each.laborClassificationId === classification.id,
  });
  const laborer = records.find(({ organization }) => organization === plan.customer) ?? records[0];

  yield* loadRequirements(plan, 'labor');
  const open = requirementsOf(plan, 'labor').find(
    (each) => each.classificationName === FOREMAN && !each.isAssigned,
  );

  const form =
    laborer && open
      ? new CrewRequirementForm(plan.app, open)
      : new CrewRequirementForm(plan.app, 'labor').stage({
          jobProductionPlanId: plan.id,
          resourceClassificationId: classification.id,
        });

  yield* form.stage({ resourceId: laborer?.id ?? null }).saveTask.perform({ throwErrors: true });
  return Boolean(laborer);
}
