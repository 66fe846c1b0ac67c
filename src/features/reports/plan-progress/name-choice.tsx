import { splitCommaList } from '@lib/lists/membership';
import type { FilterInputProps } from '@ui/filters/filter';
import { MultiSelect } from '@ui/selects/multi-select';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { createContext, use } from 'react';
import type { PlanProgress } from './plan-progress';

export const PlanProgressContext = createContext<PlanProgress | null>(null);

interface Props extends FilterInputProps {
  of: 'planner' | 'customer' | 'materials';
}

/** A filter by name. It offers only the names that occur in the plans of the day. */
export const NameChoice = observer(function NameChoice({ of, ...props }: Props) {
  const names = use(PlanProgressContext)?.namesOf(of) ?? [];
  const options = keyOptions(names, (name) => name);

  return of === 'materials' ? (
    <MultiSelect
      {...props}
      options={options}
      value={splitCommaList(props.value)}
      onChange={(chosen) => props.onChange(chosen.join(','))}
    />
  ) : (
    <Select {...props} options={options} selectedLabel={props.value} />
  );
});
