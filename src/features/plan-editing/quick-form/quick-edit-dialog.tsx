import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { TextArea } from '@ui/inputs/text-area';
import { Dialog } from '@ui/overlays/dialog';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { JobFields } from './job-fields';
import { MaterialLines } from './material-lines';
import { type SaveHooks, usePlanForm } from './use-plan-form';

const TITLE = 'Quick Edit';

interface Props extends SaveHooks {
  /** Called when the user cancels. If a save was refused, some values may have been stored all the same. */
  onCancel: () => void;
}

/** Edits the job, people and materials of a saved plan. Changes that move shifts or delete details need the full form. */
export const QuickEditDialog = observer(function QuickEditDialog({
  planId,
  ...props
}: Props & { planId: string }) {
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

  if (loading.value) return <QuickEditForm {...props} plan={loading.value} />;
  if (loading.isLoading) return null;

  return (
    <Dialog title={TITLE} size="sm" isDismissable onClose={props.onCancel}>
      <FailedPart from={loading} />
    </Dialog>
  );
});

const QuickEditForm = observer(function QuickEditForm({ onCancel, ...props }: Props & { plan: Plan }) {
  const { plan } = props;
  const form = usePlanForm({ ...props, customerId: plan.customerId ?? '' });

  return (
    <FormDialog form={form} title={TITLE} description={plan.formattedJobName} size="lg" onClose={onCancel}>
      <FormGrid>
        <JobFields form={form} />
      </FormGrid>
      {plan.requiresMaterials && <MaterialLines form={form} />}
      <TextArea {...form.field('notes')} rows={2} />
    </FormDialog>
  );
});
