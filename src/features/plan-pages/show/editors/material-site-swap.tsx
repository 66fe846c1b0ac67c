import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanProps } from '@features/plans/frame/plan';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { FlashMessages } from '@platform/flash/flash-messages';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';

/** Everything of a plan that names a material site. */
const AFFECTED = {
  include: [
    'start-site',
    'job-production-plan-material-sites.material-site',
    'job-production-plan-material-types.unit-of-measure',
    'job-production-plan-material-types.material-site',
    'job-production-plan-material-types.material-type',
    'job-production-plan-segments.material-type',
    'job-production-plan-segments.material-site',
    'job-schedule-shifts.start-site',
    'tender-job-schedule-shifts',
  ].join(','),
  meta: { job_production_plan_material_type: 'can_delete' },
};

interface MaterialSiteSwapProps extends PlanProps {
  oldMaterialSite: RecordOf<'material-site'>;
  onClose: () => void;
}

export const MaterialSiteSwap = observer(function MaterialSiteSwap({
  plan,
  oldMaterialSite,
  onClose,
}: MaterialSiteSwapProps) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const summary = useService(JobProductionPlanSummaryService);

  // When only the reload fails, the next try must not ask for the swap again.
  const values = useFormValues({ newMaterialSiteId: null as string | null, isSwapped: false });

  const form = useForm({
    model: values,
    rules: () => ({ newMaterialSiteId: validates.presence({ description: 'New site' }) }),
    *submit({ newMaterialSiteId, isSwapped }): Flow {
      if (!isSwapped) {
        const change = { jobProductionPlan: plan, oldMaterialSite, newMaterialSiteId };

        yield* saveValues(store.create('job-production-plan-material-site-change'), change);
        values.isSwapped = true;
      }

      yield* all([plan.reload(AFFECTED), summary.fetchJobScheduleShiftsTask.perform(plan.id)]);
      flashMessages.success('Material site swap successful!');
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Swap Material Site"
      description={`Replaces ${oldMaterialSite.name} in the plan’s materials, segments and shifts.`}
      submitLabel="Swap"
      submittingLabel="Swapping"
      onClose={onClose}
    >
      <MaterialSitePicker
        {...form.field('newMaterialSiteId', { label: 'New site' })}
        isDisabled={values.isSwapped}
        only={(site) => site.id !== oldMaterialSite.id}
      />
    </FormDialog>
  );
});
