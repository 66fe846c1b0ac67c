import { useViewState } from '@core/views/use-view-state';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { attributeRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { ApprovalProcessSelect } from '@features/record-controls/pickers/approval-process-select';
import { liveShiftsOf, PlanShifts } from '@features/shifts/plan-shifts/plan-shifts';
import { capitalize } from '@lib/text/casing';
import { compact } from '@lib/values/presence';
import { approvalProcessOf } from '@records/time-cards/approval-processes';
import { followUp } from '@ui/forms/follow-up';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ImplicitApprovalDefault } from './implicit-approval-default';

const COST_CODES_VIA_OPTIONS = [
  { value: 'segments', label: 'Segments' },
  { value: 'material_transactions', label: 'Tickets' },
] as const;

/**
 * Changes this setting, and with it the copies that trucks on a lineup have got. Otherwise, the dispatch would still go by the former
 * setting, and a driver could not enter any hours.
 */
export const ExpectTimeCards = observer(function ExpectTimeCards({ plan }: PlanEditorProps) {
  const field = useAutosave({
    label: 'Expect time cards for shifts',
    subject: plan,
    value: plan.areShiftsExpectingTimeCards,
    *save(isExpectingTimeCard) {
      yield* saveValues(plan, { areShiftsExpectingTimeCards: isExpectingTimeCard });
      yield* followUp(plan, function* () {
        yield* plan.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);
        const linedUp = compact(liveShiftsOf(plan).map((shift) => shift.lineupJobScheduleShift));
        const outdated = linedUp.filter(
          (each) => !each.hasLineupDispatchShift && each.isExpectingTimeCard === !isExpectingTimeCard,
        );
        yield* trySave(outdated, { isExpectingTimeCard });
      });
    },
  });

  return <Switch {...field} />;
});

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
