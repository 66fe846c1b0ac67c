import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import type { Plan } from '@features/plans/editor/plan-editor';
import { useForm } from '@ui/forms/use-form';
import { JobProductionPlanForm, type PlanFormSource } from './job-production-plan-form';

export interface SaveHooks {
  /** The last chance to set what the form does not ask for. */
  beforeSave?: (form: JobProductionPlanForm) => void;
  /** Further records that belong to the save. The form shows their failure, and a second try makes no second plan. */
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

      // A choice that could not be loaded has been taken back, which the user must see before the plan is saved.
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
