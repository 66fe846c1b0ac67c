import { useService } from '@core/services/use-service';
import { useFoundRecord } from '@data/loading/use-found-record';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const MOST_OFFERED = 100;
const SEARCH_KEYS = { trailer: 'q', tractor: 'number_like' } as const;

type Vehicle = keyof typeof SEARCH_KEYS;

/** Searches the vehicles of the trucker in view, or of all truckers. When the user types, the chosen vehicle is cleared. */
const VehicleFilter = observer(function VehicleFilter({
  type,
  ...props
}: FilterInputProps & { type: Vehicle }) {
  const store = useService(Store);
  const { truckerId } = useService(NavHierarchy);
  const { record: selected } = useFoundRecord(type, props.value);

  const { records, onSearch, ...search } = useServerSearch(
    (text) =>
      store.query(type, {
        filter: { [SEARCH_KEYS[type]]: text, ...(truckerId && { trucker: truckerId }) },
        sort: 'number',
        page: { limit: MOST_OFFERED },
        ...(!truckerId && { include: 'trucker' }),
      }),
    { minLength: 1, loadsAll: false },
  );

  return (
    <Select<string>
      {...props}
      {...search}
      showResultCount={records.length < MOST_OFFERED}
      options={records.map((vehicle) => ({
        value: vehicle.id,
        label: vehicle.number ?? 'No number',
        description: truckerId ? null : vehicle.trucker?.companyName,
      }))}
      selectedLabel={
        selected && joinPresent([selected.number, truckerId ? null : selected.trucker?.companyName], ' · ')
      }
      onSearch={(text) => {
        if (text && props.value) props.onChange(null);
        onSearch(text);
      }}
    />
  );
});

export function vehicleFilter(type: Vehicle, sentAs: string): Filter {
  return { sentAs, input: (props) => <VehicleFilter {...props} type={type} /> };
}

/** Offers everybody who has driven for the trucker, including drivers who have left. */
const DriverFilter = observer(function DriverFilter(props: FilterInputProps) {
  const { truckerId } = useService(NavHierarchy);
  const drivers = useQueryAll(
    'user',
    truckerId ? { filter: { 'driven-for-trucker': truckerId }, sort: 'name' } : undefined,
  );

  return (
    <Select<string> {...props} {...loadingProps(drivers)} options={idOptions(drivers.value ?? [], 'name')} />
  );
});

export const driverFilter: Filter = {
  sentAs: 'seller-operations-contact',
  input: (props) => <DriverFilter {...props} />,
};
