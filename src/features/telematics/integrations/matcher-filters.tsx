import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const LOCAL = { isLocal: true, sentAs: false } as const;

/** A filter by trucker. It offers the truckers that have trucks in Digital Fleet. */
const FleetTruckerSelect = observer(function FleetTruckerSelect(props: FilterInputProps) {
  const store = useService(Store);
  const { branchId } = useService(NavHierarchy);
  const info = useComputedTask(branchId, (broker) =>
    saveValues(store.create('digital-fleet-truck-model-filter-info'), {
      resourceType: 'digital-fleet-truck',
      filterKeys: 'trucker',
      scopeFilters: { broker },
    }),
  );

  return (
    <Select
      {...props}
      {...loadingProps(info)}
      options={idOptions(info.value?.truckerOptions ?? [], 'companyName')}
    />
  );
});

/** A filter by role. It offers the roles that the people in Keep Truckin have. */
const RoleSelect = observer(function RoleSelect(props: FilterInputProps) {
  const store = useService(Store);
  const { branchId } = useService(NavHierarchy);
  const info = useComputedTask(branchId, (broker) =>
    saveValues(store.create('keep-truckin-user-model-filter-info'), {
      resourceType: 'keep-truckin-user',
      filterKeys: 'role',
      scopeFilters: { broker },
    }),
  );

  return (
    <Select
      {...props}
      {...loadingProps(info)}
      options={keyOptions((info.value?.roleOptions ?? []).map(({ role }) => role))}
    />
  );
});

export const truckerFilter = recordFilters.trucker({ ...LOCAL, as: 'truckerId', label: 'Trucker' });

export const fleetTruckerFilter: Filter = {
  ...truckerFilter,
  input: (props) => <FleetTruckerSelect {...props} />,
};

export const roleFilter: Filter = {
  ...LOCAL,
  as: 'role',
  label: 'Role',
  input: (props) => <RoleSelect {...props} />,
};
