import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { useRecord } from '@data/loading/use-record';
import { canUserEdit, type PlanProps } from '@features/plans/frame/plan';
import { CostCodeAllocationEditor } from '@features/record-controls/cost-code-allocations/cost-code-allocation-editor';
import { formatPercentage } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import type { AllocationDetail } from '@records/cost-codes/cost-code-allocation';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loadPlanCostCodes } from './load-plan-cost-codes';
import { type SplitSubject, SplitState } from './split-state';

interface Props extends PlanProps, SplitSubject {
  /** The name of the time card or ticket. */
  label: string;
  /** If this is given, the user can also enter a share as a duration. */
  totalDurationMinutes?: number;
  afterSave?: () => void;
}

/** Shows the cost codes of a time card or a ticket. Planners can change them. */
export const CostCodeSplit = observer(function CostCodeSplit(props: Props) {
  const [isEditing, setIsEditing] = useState(false);

  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
      {props.allocation?.details.map((detail) => (
        <Share key={detail.cost_code_id} detail={detail} />
      ))}
      {!props.allocation?.hasCostCodes && <span className="text-ink-muted">Not booked</span>}

      {canUserEdit(props.plan) && (
        <Btn size="sm" icon="cost-code" onClick={() => setIsEditing(true)}>
          Edit Cost Codes
        </Btn>
      )}
      {isEditing && <SplitDialog {...props} onClose={() => setIsEditing(false)} />}
    </div>
  );
});

const Share = observer(function Share({ detail }: { detail: AllocationDetail }) {
  const costCode = useRecord('cost-code', String(detail.cost_code_id));

  return <span>{joinPresent([costCode?.label, formatPercentage(Number(detail.percentage))], ' · ')}</span>;
});

const SplitDialog = observer(function SplitDialog(props: Props & { onClose: () => void }) {
  const { plan, label, totalDurationMinutes, onClose } = props;

  const split = useViewState(SplitState, props);
  const form = useForm({
    model: split,
    afterSubmit() {
      props.afterSave?.();
      onClose();
    },
  });
  const links = useComputedTask(plan, loadPlanCostCodes);

  return (
    <FormDialog form={form} submitLabel="Save" title="Edit Cost Codes" description={label} onClose={onClose}>
      <Loaded from={links}>
        {(loaded) => (
          <CostCodeAllocationEditor
            forms={[split.shares]}
            costCodes={compact(loaded.map((link) => link.costCode))}
            customerId={plan.customerId}
            totalDurationMinutes={totalDurationMinutes}
          />
        )}
      </Loaded>
    </FormDialog>
  );
});
