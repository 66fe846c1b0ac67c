import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import type { Plan } from '@features/plans/editor/plan-editor';
import { startSiteOptions } from '@features/shifts/editing/start-site-key';
import { liveShiftsOf } from '@features/shifts/plan-shifts/plan-shifts';
import { useFormatShiftStart } from '@features/shifts/plan-shifts/use-format-shift-start';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { acceptanceNote } from '@records/shifts/acceptance-note';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { type DemandPoint, ShiftDemandBuilder, startsFor } from './shift-demand-builder';

interface Props {
  plan: Plan;
  demand: readonly DemandPoint[];
  onClose: () => void;
}

export const ShiftDemandDialog = observer(function ShiftDemandDialog({ plan, demand, onClose }: Props) {
  const formatShiftStart = useFormatShiftStart(plan);
  const builder = useViewState(ShiftDemandBuilder, { plan, demand });
  const form = useForm({ model: builder, afterSubmit: onClose });

  const starts = startsFor(demand);
  const { removableShifts } = builder;
  const removable = removableShifts.length;
  const unpaidWork = useComputedTask(
    removableShifts.filter(({ acceptedTruckerId }) => acceptedTruckerId).map(({ id }) => id),
    (ids) => warningOfUnpaidWork(builder, ids),
  );
  const staying = liveShiftsOf(plan).length - (builder.shouldClearExistingShifts ? removable : 0);
  const trailers = compact(
    plan.jobProductionPlanTrailerClassifications.map((link) => link.trailerClassification),
  );

  return (
    <FormDialog
      form={form}
      title="Build Shifts from Demand"
      description={`${countOf(starts.length, 'truck')}, starting from ${formatShiftStart(starts[0])} to ${formatShiftStart(starts.at(-1))}.`}
      submitLabel={`Build ${countOf(starts.length, 'Shift')}`}
      onClose={onClose}
    >
      {form.serverErrors.length === 0 &&
        builder.errors.map((error) => (
          <AlertBox key={error} tone="red">
            {error}
          </AlertBox>
        ))}

      <Select
        {...form.field('startSite')}
        options={startSiteOptions(builder.startSiteOptions)}
        selectedLabel={plan.startSite?.name}
      />
      <Select
        {...form.field('trailerClassificationId')}
        options={idOptions(trailers, 'name')}
        blankLabel="Any on the plan"
        isClearable
      />
      <TextArea {...form.field('dispatchInstructions')} rows={2} />
      {removable > 0 && (
        <Checkbox
          {...form.field('shouldClearExistingShifts', { label: 'Remove the existing shifts first' })}
          hint={joinPresent([
            `Removes ${countOf(removable, 'shift')}, and withdraws their offers.`,
            acceptanceNote(removableShifts),
            plan.cancellableJobScheduleShifts.length < liveShiftsOf(plan).length &&
              'Shifts that have begun stay.',
            unpaidWork.value,
          ])}
        />
      )}
      <Checkbox {...form.field('suppressAutomatedShiftFeedback', { label: 'No automated shift feedback' })} />

      {staying > 0 && <AlertBox>The plan keeps {countOf(staying, 'shift')} besides the new ones.</AlertBox>}
    </FormDialog>
  );
});
