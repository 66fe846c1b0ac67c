import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { dayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import type { InputProps } from '@ui/inputs/input-props';
import { RecordSelect } from '@ui/selects/record-select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import type { PlanNeed } from './equipment-movement-requirement-form';
import { describeNeed, loadPotentialRequirements } from './location-choices';

interface Props extends InputProps<PlanNeed, PlanNeed | null> {
  broker: string;
  equipmentId: string | undefined;
  /** When the machine arrives. The plans of that day are offered. */
  dateTime: Maybe<Date>;
  zone: Zone;
}

/** Chooses the plan to which a move brings its machine. */
export const SelectNeed = observer(function SelectNeed({
  broker,
  equipmentId,
  dateTime,
  zone,
  ...field
}: Props) {
  const store = useService(Store);
  const day = dateTime ? dayOf(dateTime, zone) : undefined;

  const needs = useComputedTask({ broker, equipmentId, day, zone }, function* (query) {
    return query.equipmentId && query.day
      ? yield* loadPotentialRequirements(store, { ...query, equipmentId: query.equipmentId, day: query.day })
      : [];
  });
  const { choices, loading } = useWhenOpened(needs);

  return (
    <RecordSelect<PlanNeed>
      emptyText={
        equipmentId && day
          ? `No plan needs this machine on ${formatDay(day, 'ddd, MMM D')}`
          : 'Choose the machine and its latest drop first'
      }
      {...field}
      {...loading}
      isClearable
      blankLabel="None"
      records={choices}
      labelOf={(need) => need.jobProductionPlan?.formattedJobName ?? 'Unnamed plan'}
      descriptionOf={describeNeed}
    />
  );
});
