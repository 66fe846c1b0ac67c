import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useRecord } from '@data/loading/use-record';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { Plan } from '@features/plans/editor/plan-editor';
import { CostCodesSelect } from '@features/record-controls/pickers/cost-codes-select';
import type { Maybe } from '@lib/values/presence';
import type { FieldProps } from '@ui/inputs/input-props';
import { observer } from 'mobx-react-lite';
import { CustomerCostCodeSelect } from './customer-cost-code-select';
import { chooseCostCode, type CostCodeChoice } from './plan-cost-codes';

interface Props extends FieldProps {
  plan: Plan;
  value: Maybe<string>;
  /** Called once the cost code is on the plan. */
  onChange?: (costCodeId: string | null) => void;
  excludeCostCodesIds?: readonly string[];
  blankLabel?: string;
  /** Pass the `onPicking` of `usePendingPick`. */
  onPicking?: (untilReported: () => Flow) => void;
}

/** Chooses a cost code by its id, and adds that cost code to the plan's list. */
export const PlanCostCodePicker = observer(function PlanCostCodePicker(props: Props) {
  const { plan, onChange, excludeCostCodesIds = [], onPicking, ...field } = props;
  const selected = useRecord('cost-code', field.value);

  const setCostCodeTask = useTask(
    { policy: 'enqueue', captureErrors: true },
    function* (choice: CostCodeChoice | null): Flow {
      // This goes on after the user has left the page, so that the plan still gets the cost code.
      const id =
        choice === null ? null : yield* toTheEnd(plan, () => chooseCostCode(plan, choice, field.value));
      if (id !== undefined) onChange?.(id);
    },
  );

  function* untilReported(): Flow {
    if (setCostCodeTask.isIdle) return;

    yield* waitUntil(() => setCostCodeTask.isIdle);
    if (setCostCodeTask.serverErrors.length > 0) throw new ServerError(setCostCodeTask.serverErrors);
  }

  const select = {
    ...field,
    isClearable: true,
    error: setCostCodeTask.serverErrors[0]?.detail ?? field.error,
    selectedLabel: selected?.label,
    saveState: setCostCodeTask.isRunning ? 'saving' : undefined,
    only: (id: string) => !excludeCostCodesIds.includes(id),
    onChange: (choice: CostCodeChoice | null) => {
      setCostCodeTask.start(choice);
      onPicking?.(untilReported);
    },
  } as const;

  const shouldUseProjectCostCodes = plan.projectId && plan.isValidatingProjectCostCodes;

  return shouldUseProjectCostCodes ? (
    <CostCodesSelect {...select} projectId={plan.projectId} customerId={plan.customerId} />
  ) : (
    <CustomerCostCodeSelect {...select} plan={plan} />
  );
});
