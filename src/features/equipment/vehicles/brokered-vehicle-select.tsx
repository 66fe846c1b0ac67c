import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import type { Maybe } from '@lib/values/presence';
import type { InputProps } from '@ui/inputs/input-props';
import { observer } from 'mobx-react-lite';

type Type = 'tractor' | 'trailer';

/** Loads the vehicles in service of all truckers that this trucker passes work on to. */
export function useBrokeredVehicles(
  type: Type,
  truckerId: string,
  filter?: Record<string, Maybe<string>>,
): Loadable<readonly RecordOf<Type>[]> {
  const queryAll = useService(QueryAll);

  return useComputedTask([type, truckerId, filter], function* (): Flow<readonly RecordOf<Type>[]> {
    const brokerages = yield* queryAll.perform('trucker-brokerage', {
      filter: { trucker: truckerId },
      include: 'brokered-trucker',
    });
    if (brokerages.length === 0) return [];

    const trucker = brokerages.map(({ brokeredTruckerId }) => brokeredTruckerId).join(',');
    return yield* queryAll.perform(type, {
      filter: { trucker, 'in-service': true, ...filter },
      include: 'trucker',
    });
  });
}

/** Chooses a vehicle of another trucker. Shows nothing if there are none. */
export const BrokeredVehicleSelect = observer(function BrokeredVehicleSelect({
  type,
  from,
  ...field
}: InputProps<string, string | null> & { type: Type; from: Loadable<readonly RecordOf<Type>[]> }) {
  if (!field.value && !from.value?.length && from.errors.length === 0) return null;

  return (
    <RecordPicker
      {...field}
      model={type}
      from={from}
      labelOf="name"
      // Many owner-operators number their only truck "1".
      descriptionOf={(vehicle) => vehicle.trucker?.companyName}
      blankLabel="None"
      isClearable
    />
  );
});
