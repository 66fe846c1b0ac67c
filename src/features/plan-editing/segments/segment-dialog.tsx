import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { CostCodeSwapOffer } from '@features/plan-editing/cost-codes/cost-code-swap-offer';
import { PlanCostCodePicker } from '@features/plan-editing/cost-codes/plan-cost-code-picker';
import { usePendingPick } from '@features/plan-editing/cost-codes/use-pending-pick';
import type { Plan } from '@features/plans/editor/plan-editor';
import { addMinutes } from '@lib/dates/instant';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { durationOf } from '@records/plans/segments/rundown';
import { zoneOf } from '@records/zones/zone-of';
import { ServerErrors } from '@ui/errors/server-errors';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { HaulFields } from './haul/haul-fields';
import { ProductionFields } from './production-fields';
import { SegmentForm, type SegmentSource } from './segment-form';

const KINDS = [
  { value: true, label: 'Production' },
  { value: false, label: 'Pause' },
];

interface Props extends SegmentSource {
  plan: Plan;
  onClose: () => void;
}

export const SegmentDialog = observer(function SegmentDialog({ plan, segment, isPause, onClose }: Props) {
  const model = useViewState(SegmentForm, { plan, segment, isPause });
  const { onPicking, beforeValidate } = usePendingPick();
  const form = useForm({ model, beforeValidate, afterSubmit: onClose });
  const { format: formatDateTime, formatRange } = useService(DateTimeFormatter);

  const start = model.calculatedStartTime;
  const duration = durationOf(model);
  const zone = { timeZone: zoneOf(plan) };
  const times =
    duration >= 1
      ? formatRange(start, addMinutes(start, duration), zone)
      : `Starts at ${formatDateTime(start, 'LT', zone)}`;

  return (
    <FormDialog
      form={form}
      title={`${segment ? 'Edit' : 'Add'} ${model.isProductive ? 'Segment' : 'Pause'}`}
      description={plan.isStartKnown && times}
      size="lg"
      onClose={onClose}
    >
      <SegmentedInput
        {...form.field('isProductive', { label: 'Kind of segment' })}
        isLabelHidden
        options={KINDS}
        hint={!plan.requiresMaterials && 'Production also switches materials on for this plan.'}
        onChange={model.setProductivityTask.start}
      />
      <ServerErrors errors={model.setProductivityTask.serverErrors} />

      {model.isProductive ? (
        <ProductionFields form={form} />
      ) : (
        <FormGrid>
          <NumberInput {...form.field('nonProductionMinutes', { label: 'Length' })} suffix="min" />
        </FormGrid>
      )}

      <FormGrid>
        <TextInput {...form.field('description', { blankAsNull: true })} />
        <PlanCostCodePicker {...form.field('costCodeId')} plan={plan} onPicking={onPicking} />
      </FormGrid>

      <CostCodeSwapOffer plan={plan} sourceCostCodeId={segment?.costCodeId} costCodeId={model.costCodeId} />

      {model.isProductive && <HaulFields form={form} />}
    </FormDialog>
  );
});
