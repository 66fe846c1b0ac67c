import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import type { Plan } from '@features/plans/editor/plan-editor';
import { useForm } from '@ui/forms/use-form';
import { JobProductionPlanForm, type PlanFormSource } from './job-production-plan-form';

export interface SaveHooks {
  /** Sets the values that the form does not ask for. */
  beforeSave?: (form: JobProductionPlanForm) => void;
  /**
   * Saves further records after the plan. If one is refused, the form shows why, and a second try does not make a second plan.
   */
  alsoSave?: (plan: Plan) => Flow;
  afterSave: (plan: Plan) => void;
}

export function usePlanForm({ beforeSave, alsoSave, afterSave, ...source }: PlanFormSource & SaveHooks) {
  const model = useViewState(JobProductionPlanForm, source);

  return useForm({
    model,
    *beforeValidate(): Flow {
      const choices = [model.setProjectTask, model.setTemplateIdTask].filter(({ isRunning }) => isRunning);
      yield* waitUntil(() => choices.every(({ isIdle }) => isIdle));

      // If the chosen project or template could not be loaded, the form has undone the choice. This fails, so that the user
      // sees it before the plan is saved.
      for (const { last } of choices) if (last?.isError) yield* last;
    },
    *submit(): Flow<Plan> {
      beforeSave?.(model);

      const plan = yield* model.save();
      if (alsoSave) yield* alsoSave(plan);

      return plan;
    },
    afterSubmit: (_values, saved) => afterSave(saved),
  });
}
