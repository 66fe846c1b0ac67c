import { useViewState } from '@core/views/use-view-state';
import type { Plan } from '@features/plans/editor/plan-editor';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CostCodeChoices } from './cost-code-choices';
import { NewCostCodeDialog } from './new-cost-code-dialog';
import type { CostCodeChoice } from './plan-cost-codes';

interface Props extends InputProps<CostCodeChoice, CostCodeChoice | null> {
  plan: Plan;
  blankLabel?: string;
  selectedLabel?: string;
  /** Chooses which of the existing cost codes are offered. */
  only: (costCodeId: string) => boolean;
}

/** Chooses a cost code of the plan's customer: an existing one, one from the job-costing system, or a new one. */
export const CustomerCostCodeSelect = observer(function CustomerCostCodeSelect({
  plan,
  only,
  ...field
}: Props) {
  const choices = useViewState(CostCodeChoices, { plan });
  const [newCode, setNewCode] = useState<string | null>(null);

  return (
    <>
      <Select<CostCodeChoice>
        {...field}
        isClearable
        options={choices.options.filter(({ value }) => typeof value !== 'string' || only(value))}
        {...loadingProps(choices)}
        onOpen={choices.open}
        onSearch={choices.search}
        onCreate={setNewCode}
      />

      {newCode !== null && (
        <NewCostCodeDialog
          customerId={plan.customerId}
          code={newCode}
          afterSave={({ id }) => field.onChange(id)}
          onClose={() => setNewCode(null)}
        />
      )}
    </>
  );
});
