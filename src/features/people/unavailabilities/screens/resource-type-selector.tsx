import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { capitalize } from '@lib/text/casing';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { observer } from 'mobx-react-lite';

const TYPES = [
  { value: 'user', label: 'Drivers' },
  { value: 'tractor', label: 'Tractors' },
  { value: 'trailer', label: 'Trailers' },
] as const;

export interface FleetChoice {
  type: (typeof TYPES)[number]['value'];
  id: string | null;
}

interface Props {
  truckerId: string;
  value: FleetChoice;
  onChange: (choice: FleetChoice) => void;
}

/** Chooses one of a trucker's drivers, tractors or trailers. Choosing another of these types clears the choice. */
export const ResourceTypeSelector = observer(function ResourceTypeSelector({
  truckerId,
  value,
  onChange,
}: Props) {
  const queryAll = useService(QueryAll);
  const { type } = value;

  const vehicles = useComputedTask({ type, trucker: truckerId }, function* (wanted) {
    if (wanted.type === 'user') return [];

    return yield* queryAll.perform(wanted.type, { filter: { trucker: wanted.trucker }, sort: 'number' });
  });

  const label = type === 'user' ? 'driver' : type;
  const input = {
    label: capitalize(label),
    blankLabel: `Choose a ${label}`,
    isLabelHidden: true,
    isClearable: true,
    className: 'min-w-56 grow',
    value: value.id,
    onChange: (id: string | null) => onChange({ type, id }),
  } as const;

  return (
    <div className="flex flex-wrap items-center gap-3">
      <BtnGrp<FleetChoice['type']>
        aria-label="Kind of resource"
        options={TYPES}
        selected={type}
        onSelect={(chosen: FleetChoice['type']) => onChange({ type: chosen, id: null })}
      />
      {type === 'user' ? (
        <DriverPicker {...input} truckerId={truckerId} />
      ) : (
        <RecordPicker
          {...input}
          model={type}
          from={vehicles}
          // While the tractors load, the list still has the trailers, and the other way round. Both can have the same id.
          only={(vehicle) => vehicle.isA(type)}
          labelOf="number"
        />
      )}
    </div>
  );
});
