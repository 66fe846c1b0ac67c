import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { splitCommaList } from '@lib/lists/membership';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import { createContext, use } from 'react';

type FilterInfo = RecordOf<'trucker-shift-set-model-filter-info'>;

/** The choices that occur on the listed days. The filters offer only these. */
export const DayFilterInfo = createContext<Loadable<FilterInfo> | null>(null);

interface Choice {
  id: string;
  searchableString: string;
}

const CHOICES = {
  trailerClassification: (info: FilterInfo) => info.trailerClassificationOptions,
  tractor: (info: FilterInfo) => info.tractorOptions,
  trailer: (info: FilterInfo) => info.trailerOptions,
  driver: (info: FilterInfo) => info.driverOptions,
} satisfies Record<string, (info: FilterInfo) => readonly Choice[] | undefined>;

type Kind = keyof typeof CHOICES;

/** Not shown if the listed days leave nothing to choose from. */
const DayFilter = observer(function DayFilter({ kind, ...props }: FilterInputProps & { kind: Kind }) {
  const info = use(DayFilterInfo);
  const choices: readonly Choice[] = (info?.value && CHOICES[kind](info.value)) ?? [];
  const value = splitCommaList(props.value);
  if (choices.length <= 1 && value.length === 0) return null;

  return (
    <MultiSelect
      {...props}
      {...(info && loadingProps(info))}
      options={choices.map(({ id, searchableString }) => ({ value: id, label: searchableString }))}
      value={value}
      onChange={(ids) => props.onChange(ids.join(','))}
    />
  );
});

export function dayFilter(kind: Kind, filter: Filter): Filter {
  return { sentAs: kind, input: (props) => <DayFilter {...props} kind={kind} />, ...filter };
}
