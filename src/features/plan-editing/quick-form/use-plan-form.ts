import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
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
  const store = useService(Store);
  const model = useViewState(JobProductionPlanForm, source);

  function* save(): Flow<Plan> {
    const plan = yield* model.save();
    if (alsoSave) yield* alsoSave(plan);

    return plan;
  }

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

      // It goes on when the form has gone, so that no plan is left without its materials, shifts or crew.
      return yield* toTheEnd(store, save);
    },
    afterSubmit: (_values, saved) => afterSave(saved),
  });
}
