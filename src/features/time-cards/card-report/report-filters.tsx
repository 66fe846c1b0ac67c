import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { asCommaList } from '@features/record-controls/pickers/record-filters';
import type { Filter, FilterInputProps, FilterHost } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const ANY = { default: 'any', allValue: 'any', sentAs: false } as const;

export const REPORT_FILTERS = {
  startOn: filters.dayRange({
    label: 'Shift dates',
    isLeading: true,
    end: 'endOn',
    startsAtToday: true,
    blankLabel: 'Choose dates',
    hasSteps: true,
    sentAs: 'shift-date-min',
  }),
  endOn: filters.day({ startsAtToday: true, sentAs: 'shift-date-max' }),
  selectedEntityType: {
    label: 'Report on',
    default: 'trucker',
    sentAs: false,
    input: ({ isClearable: _isClearable, ...props }, { screen }) => (
      <Select
        {...props}
        isDisabled={Boolean(screen.params.trucker_id)}
        options={[
          { value: 'trucker', label: 'Truckers' },
          { value: 'contractor', label: 'Contractors' },
        ]}
        onChange={(type: string) => {
          if (type !== props.value) screen.changeParam('selectedEntityIds', null);
          props.onChange(type);
        }}
      />
    ),
  },
  selectedEntityIds: {
    label: 'Companies',
    sentAs: false,
    input: (props, { screen }) => <EntityPicker {...{ props, screen }} />,
  },
  truckerType: filters.choice({
    ...ANY,
    options: [
      { value: 'brokered', label: 'Brokered' },
      { value: 'managed', label: 'Management service' },
    ],
  }),
  isInvoiced: filters.yesNo({ ...ANY, label: 'Invoiced' }),
  jobNumber: filters.text({ as: 'jobNumber', sentAs: false }),
  costCode: filters.text({ as: 'costCode', sentAs: false }),
} satisfies Record<string, Filter>;

export const DRIVER_FILTER: Filter = {
  label: 'Driver',
  sentAs: 'driver',
  input: (props, { screen }) => <DriverPicker {...props} truckerId={screen.params.trucker_id} />,
};

const EntityPicker = observer(function EntityPicker({
  props,
  screen,
}: {
  props: FilterInputProps;
  screen: FilterHost;
}) {
  const contractors = useComputedTask(screen.params.branch_id, (broker) =>
    screen.use(QueryAll).perform('contractor', { filter: { broker }, sort: 'name' }),
  );

  return screen.filterValue('selectedEntityType') === 'contractor' ? (
    <MultiSelect
      {...asCommaList(props)}
      {...loadingProps(contractors)}
      options={idOptions(contractors.value ?? [], 'name')}
    />
  ) : (
    <TruckerPicker {...asCommaList(props)} />
  );
});
