import { colorLabel } from '@lib/colors/named-colors';
import { capitalize } from '@lib/text/casing';
import type { FilterInputProps } from '@ui/filters/filter';
import { Icon } from '@ui/icons/icon';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { createContext, use } from 'react';
import type { PlanFilters } from './plan-filters';
import { PLAN_FLAGS } from './plan-flags';
import type { OptionKind } from './plan-selections';

export const PlanFiltersContext = createContext<PlanFilters | null>(null);

function usePlanFilters(): PlanFilters {
  const filters = use(PlanFiltersContext);
  if (!filters) throw new Error('A plan filter needs a PlanFiltersContext around it');

  return filters;
}

export const OptionsInput = observer(function OptionsInput({
  kind,
  ...props
}: FilterInputProps & { kind: OptionKind }) {
  const filters = usePlanFilters();
  const { selections } = filters;

  return (
    <MultiSelect
      {...props}
      options={filters.optionsOf(kind)}
      value={selections.selected(kind)}
      onChange={(values) => selections.set(kind, values)}
    />
  );
});

/** Offers each customer twice: to show only that customer, and to leave it out. */
export const CustomersInput = observer(function CustomersInput(props: FilterInputProps) {
  const filters = usePlanFilters();
  const { selections } = filters;
  const customers = filters.optionsOf('customers');

  return (
    <MultiSelect
      {...props}
      showSelectControls={false}
      options={[
        ...customers.map((option) => ({ ...option, group: 'Show only' })),
        ...customers.map(({ value, label }) => ({
          value: `-${value}`,
          label: `Not ${label}`,
          group: 'Leave out',
        })),
      ]}
      value={[...selections.rejectedCustomerIds.map((id) => `-${id}`), ...selections.selected('customers')]}
      onChange={(values) => selections.set('customers', values)}
    />
  );
});

const FLAG_OPTIONS = PLAN_FLAGS.map(({ attribute, title, icon, isNegated }) => ({
  value: attribute,
  label: isNegated ? `No ${title}` : title,
  leading: <Icon name={icon} className="text-ink-subtle" />,
}));

export const FlagsInput = observer(function FlagsInput(props: FilterInputProps) {
  const { selections } = usePlanFilters();
  const selected = selections.selected('others');

  function change(attributes: string[]) {
    const added = attributes.find((attribute) => !selected.includes(attribute));

    if (added) selections.toggleFlag(added);
    else selections.set('others', attributes);
  }

  return (
    <MultiSelect
      {...props}
      showSelectControls={false}
      options={FLAG_OPTIONS}
      value={selected}
      onChange={change}
    />
  );
});

export const ColorInput = observer(function ColorInput(props: FilterInputProps) {
  const options = usePlanFilters().colorOptions.map((hex) => ({
    value: hex,
    label: capitalize(colorLabel(hex)),
    leading: <span className="block size-3 rounded-full" style={{ backgroundColor: hex }} />,
  }));

  return (
    <Select
      {...props}
      options={options}
      value={props.value || null}
      selectedLabel={capitalize(colorLabel(props.value))}
    />
  );
});
