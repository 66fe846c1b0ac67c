import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { tellOfNewStart, WITH_START } from '@features/plan-editing/locations/change-job-site';
import type { Plan, PlanProps } from '@features/plans/frame/plan';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { FlashMessages } from '@platform/flash/flash-messages';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';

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

  // If only the reload fails, the next try must not swap the sites again. `isSwapped` remembers this.
  const values = useFormValues({ newMaterialSiteId: null as string | null, isSwapped: false });

  const form = useForm({
    model: values,
    rules: () => ({ newMaterialSiteId: validates.presence({ description: 'New site' }) }),
    *submit({ newMaterialSiteId, isSwapped }): Flow {
      if (!isSwapped) {
        const change = { jobProductionPlan: plan, oldMaterialSite, newMaterialSiteId };
        const shifts = yield* orIfFailed(loadShiftsFrom(plan, oldMaterialSite), []);

        yield* saveValues(store.create('job-production-plan-material-site-change'), change);
        values.isSwapped = true;
        tellOfNewStart(plan, shifts);
      }

      yield* reloadWhatNamesSites(plan);
      const [plant] = plan.materialSites;
      if (plant?.id === newMaterialSiteId) plan.offerDrivingMinutesTask.start();
      yield* summary.fetchJobScheduleShiftsTask.perform(plan.id);
      flashMessages.success('Material site swap successful!');
    },
    afterSubmit: onClose,
  });

  const isOnPlan = plan.jobProductionPlanMaterialSites.some(
    ({ materialSiteId }) => materialSiteId === values.newMaterialSiteId,
  );

  return (
    <FormDialog
      form={form}
      title="Swap Material Site"
      description={`Replaces ${oldMaterialSite.name ?? 'this site'} in the plan’s materials, segments and shifts.`}
      submitLabel="Swap"
      submittingLabel="Swapping"
      onClose={onClose}
    >
      <MaterialSitePicker
        {...form.field('newMaterialSiteId', { label: 'New site' })}
        isDisabled={values.isSwapped}
        only={(site) => site.id !== oldMaterialSite.id}
      />
      {isOnPlan && !values.isSwapped && (
        <AlertBox>
          This site is on the plan already. If you swap back later, its own materials and trucks move, too.
        </AlertBox>
      )}
    </FormDialog>
  );
});

function* loadShiftsFrom(
  plan: Plan,
  site: RecordOf<'material-site'>,
): Flow<RecordOf<'job-schedule-shift'>[]> {
  const shifts = yield* loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, WITH_START);

  return shifts.filter(
    ({ cancelledAt, startSiteId, startSiteModelName }) =>
      !cancelledAt && startSiteId === site.id && startSiteModelName === site.modelName,
  );
}

function* reloadWhatNamesSites(plan: Plan): Flow {
  const reloadList = plan.reloadHasManyTask;

  yield* plan.reloadRelationship('startSite');
  yield* reloadList.perform('jobProductionPlanMaterialSites', ['material-site']);
  yield* reloadList.perform(
    'jobProductionPlanMaterialTypes',
    ['unit-of-measure', 'material-site', 'material-type'],
    {
      meta: { job_production_plan_material_type: 'can_delete' },
    },
  );
  yield* plan.use(QueryAll).perform('job-production-plan-segment', {
    filter: { 'job-production-plan': plan.id },
    include: 'material-type,material-site',
  });
  yield* reloadList.perform('jobScheduleShifts', ['start-site']);
  yield* reloadList.perform('tenderJobScheduleShifts');
}
