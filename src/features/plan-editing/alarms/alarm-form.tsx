import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { BaseMaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { formatNumber } from '@lib/numbers/format-number';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { AlarmDraft } from './alarm-draft';
import type { Alarm } from './alarms-state';

const SHORTCUTS = [{ value: 1, label: 'Job Production Starts' }];

export const AlarmForm = observer(function AlarmForm(
  props: PlanEditorProps & { alarm?: Alarm; onClose: () => void },
) {
  const { plan, alarm, onClose } = props;
  const draft = useViewState(AlarmDraft, { plan, alarm });
  const form = useForm({ model: draft, afterSubmit: onClose });

  const rundown = useComputedTask(plan.id, () => plan.rundownSegmentsTask.perform());
  const segmentEnds = (rundown.value?.stretches ?? [])
    .filter(({ segment }) => segment.quantity)
    .map(({ segment, postTotalTonnage }, index) => ({
      value: postTotalTonnage,
      label: `End of ${segment.description || `segment ${index + 1}`}`,
      description: `${formatNumber(postTotalTonnage, { precision: 0 })} tons`,
    }));

  return (
    <FormDialog form={form} title={alarm ? 'Edit Alarm' : 'Add Alarm'} onClose={onClose}>
      <Select<number>
        {...loadingProps(rundown)}
        label="Shortcut"
        blankLabel="Choose a ready-made mark"
        options={[...SHORTCUTS, ...segmentEnds]}
        value={draft.baseMaterialTypeFullyQualifiedName ? null : draft.tons}
        onChange={draft.setMark}
      />
      <FormGrid columns={2}>
        <NumberInput {...form.field('tons')} suffix="tons" />
        <BaseMaterialTypePicker
          {...form.field('baseMaterialTypeFullyQualifiedName', { label: 'Material' })}
          blankLabel="All materials"
          isClearable
        />
      </FormGrid>
      <MemberPicker
        {...form.field('subscriberIds', { label: 'Subscribers' })}
        organization={[
          { type: 'customer', id: plan.customerId },
          { type: 'broker', id: plan.customer?.brokerId },
        ]}
        isMultiple
      />
      <NumberInput
        {...form.field('maxLatencyMinutes', { label: 'Maximum latency' })}
        suffix="min"
        hint="How late the news may reach the subscribers."
      />
      <TextArea {...form.field('note')} rows={2} />
    </FormDialog>
  );
});
