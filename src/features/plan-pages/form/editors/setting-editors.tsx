import { useViewState } from '@core/views/use-view-state';
import { attributeRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { ApprovalProcessSelect } from '@features/record-controls/pickers/approval-process-select';
import { capitalize } from '@lib/text/casing';
import { approvalProcessOf } from '@records/time-cards/approval-processes';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ImplicitApprovalDefault } from './implicit-approval-default';

const COST_CODES_VIA_OPTIONS = [
  { value: 'segments', label: 'Segments' },
  { value: 'material_transactions', label: 'Tickets' },
] as const;

export const approvalProcessRow = attributeRow(
  'Time cards',
  'defaultTimeCardApprovalProcess',
  { label: 'Approval process', hint: 'Whether the office or the field approves time cards.' },
  (field, { jobSite, customer }) => (
    <ApprovalProcessSelect
      {...field}
      blankLabel={`Inherited: ${capitalize(approvalProcessOf({ jobSite, customer }))}`}
      isClearable
    />
  ),
);

export const costCodesViaRow = attributeRow(
  'Costs',
  'planEstimatesCostCodesVia',
  { label: 'Estimates take cost codes from' },
  (field) => <Select {...field} options={COST_CODES_VIA_OPTIONS} />,
);

export const ImplicitApproval = observer(function ImplicitApproval({ plan }: PlanEditorProps) {
  const { previousPlanSetting } = useViewState(ImplicitApprovalDefault, { plan });
  const field = useAutosaveField(plan, 'enableImplicitTimeCardApproval', { label: 'Implicit approval' });
  const value = field.value ?? previousPlanSetting;
  const isFromPreviousPlan = previousPlanSetting !== undefined && previousPlanSetting === value;

  return (
    <Switch
      {...field}
      value={value}
      hint={isFromPreviousPlan ? "Taken from the planner's newest plan." : undefined}
    />
  );
});
