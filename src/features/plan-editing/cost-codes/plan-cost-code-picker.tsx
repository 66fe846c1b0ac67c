import type { Run } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { useRecord } from '@data/loading/use-record';
import type { FieldProps } from '@ui/inputs/input-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type CostCodeChoice, CostCodeChoices, type CostCodeChoicesProps } from './cost-code-choices';
import { NewCostCodeDialog } from './new-cost-code-dialog';

type Props = CostCodeChoicesProps &
  FieldProps & {
    blankLabel?: string;
    /** For `usePendingPick`. */
    onPicking?: (untilReported: () => Run<unknown>) => void;
  };

/** Holds a cost code's id. Whatever is picked, imported or created is also listed among the plan's cost codes. */
export const PlanCostCodePicker = observer(function PlanCostCodePicker(props: Props) {
  const { plan, value, onChange, excludeCostCodesIds, onPicking, ...field } = props;
  const choices = useViewState(CostCodeChoices, { plan, value, onChange, excludeCostCodesIds });
  const selected = useRecord('cost-code', value);
  const [newCode, setNewCode] = useState<string | null>(null);

  function pick(choice: CostCodeChoice | null) {
    choices.setCostCodeTask.start(choice);
    onPicking?.(() => waitUntil(() => choices.setCostCodeTask.isIdle));
  }

  return (
    <>
      <Select<CostCodeChoice>
        {...field}
        isClearable
        value={value}
        selectedLabel={selected?.label}
        options={choices.options}
        isLoading={choices.isLoading}
        saveState={choices.setCostCodeTask.isRunning ? 'saving' : undefined}
        emptyText={choices.failure && `Could not load the choices: ${choices.failure}`}
        onOpen={choices.open}
        onSearch={choices.search}
        onChange={pick}
        onCreate={choices.shouldUseProjectCostCodes ? undefined : setNewCode}
      />

      {newCode !== null && (
        <NewCostCodeDialog
          customerId={plan.customerId}
          code={newCode}
          afterSave={({ id }) => pick(id)}
          onClose={() => setNewCode(null)}
        />
      )}
    </>
  );
});
