import { useService } from '@core/services/use-service';
import { waitUntil } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { JobFields } from './job-fields';
import { JobProductionPlanForm, type PlanFormSource } from './job-production-plan-form';
import { MaterialLines } from './material-lines';
import { NewPlanFields } from './new-plan-fields';

interface Hooks {
  /** The last chance to set what the form does not ask for. */
  beforeSave?: (form: JobProductionPlanForm) => void;
  afterSave: (plan: Plan) => void;
  onCancel: () => void;
}

/** The few things that a plan needs in order to exist, saved together. With `planId` it changes those of that plan. */
export function InlinePlanForm(props: Hooks & (Omit<PlanFormSource, 'plan'> | { planId: string })) {
  return 'planId' in props ? <ExistingPlanForm {...props} /> : <PlanForm {...props} />;
}

const ExistingPlanForm = observer(function ExistingPlanForm({
  planId,
  ...hooks
}: Hooks & { planId: string }) {
  const store = useService(Store);
  const parts = useService(PlanParts);

  const loading = useComputedTask(planId, function* (id) {
    const plan = yield* store.find('job-production-plan', id, {
      reload: true,
      include: 'customer,job-site,start-site',
    });
    yield* parts.materials(id).reload();

    return plan;
  });

  return (
    <Loaded from={loading}>
      {(plan) => <PlanForm key={plan.id} {...hooks} plan={plan} customerId={plan.customerId ?? ''} />}
    </Loaded>
  );
});

const PlanForm = observer(function PlanForm(props: Hooks & PlanFormSource) {
  const { beforeSave, afterSave, onCancel, ...source } = props;
  const model = useViewState(JobProductionPlanForm, source);

  const form = useForm({
    model,
    beforeValidate: () => waitUntil(() => model.setProjectTask.isIdle && model.setTemplateIdTask.isIdle),
    submit() {
      beforeSave?.(model);
      return model.save();
    },
    afterSubmit: (_values, saved) => afterSave(saved),
  });

  const createLabel = model.isTemplate ? 'Create Template' : 'Create Plan';

  return (
    <Form form={form} submitLabel={model.isNew ? createLabel : 'Save'} onCancel={onCancel}>
      <JobFields form={form} />

      {model.isNew && <NewPlanFields form={form} />}
      {!model.isNew && model.requiresMaterials && (
        <FormSection title="Materials">
          <MaterialLines form={form} />
        </FormSection>
      )}

      <FormSection>
        <TextArea {...form.field('notes')} hint="For planners and the crew." rows={2} />
      </FormSection>
    </Form>
  );
});
