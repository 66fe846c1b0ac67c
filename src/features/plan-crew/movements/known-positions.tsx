import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { Store } from '@data/store/store';
import type { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import type { Zone } from '@lib/dates/zone';
import { compact, type Maybe } from '@lib/values/presence';
import type { Point } from '@platform/maps/geometry';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { useAddressAt } from '@ui/addresses/use-address-at';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';
import type { MovementLocation } from './equipment-movement-requirement-form';
import { loadWhereabouts } from './location-choices';

interface Props {
  equipmentId: string;
  dateTime: Date;
  timeZoneId: Zone;
  locations: MovementLocations;
  onChange: (location: MovementLocation | null) => void;
}

/**
 * Offers the places where the machine was last seen, was dropped, or is due to be dropped. One press chooses one. Nobody will bring it to a
 * job that was called off.
 */
export const KnownPositions = observer(function KnownPositions({
  equipmentId,
  dateTime,
  timeZoneId,
  locations,
  onChange,
}: Props) {
  const { app } = useService(Store);

  const loading = useComputedTask({ id: equipmentId, time: dateTime.toISOString() }, ({ id, time }) =>
    loadWhereabouts(app, id, time),
  ).current;
  const chooseTask = useTask({ policy: 'drop' }, function* (finding: Flow<MovementLocation | null>) {
    onChange(yield* finding);
  });

  if (!loading.value) return <FailedPart from={loading} />;

  const { equipment, estimate, latestScheduled, previous } = loading.value;
  const { lastEquipmentLocationEvent: event, lastStopCompletion: completion } = equipment;
  const movements = [...new Set(compact([latestScheduled, ...previous]))].filter(
    ({ isAhead, inboundRequirement: need }) =>
      !(isAhead && need?.jobProductionPlan && isCalledOff(need.jobProductionPlan)),
  );

  return (
    <>
      {estimate && (
        <PointOption
          source="Last Known Location Estimate"
          point={{ latitude: estimate.lastKnownLatitude, longitude: estimate.lastKnownLongitude }}
          at={estimate.lastKnownAt}
          timeZoneId={timeZoneId}
          onChoose={(point, name) => chooseTask.start(locations.ofEstimate(point, name))}
        />
      )}
      {event?.isLocationKnown && (
        <PointOption
          source="Last Reported Location"
          point={{ latitude: event.eventLatitude, longitude: event.eventLongitude }}
          at={event.eventAt}
          timeZoneId={timeZoneId}
          onChoose={(point, name) => chooseTask.start(locations.ofEvent(point, name))}
        />
      )}
      {completion && (
        <PositionOption
          source="Last Completed Stop"
          label={completion.stop?.location?.name}
          at={completion.completedAt}
          timeZoneId={timeZoneId}
          onPress={() => chooseTask.start(locations.ofCompletion(completion))}
        />
      )}
      {movements.map((movement) => (
        <PositionOption
          key={movement.id}
          source={
            movement.completedAt
              ? 'Completed Move'
              : movement === latestScheduled
                ? 'Last Scheduled Move'
                : 'Earlier Move'
          }
          label={movement.destination?.name}
          at={movement.completedAt ?? movement.destinationAtMax}
          timeZoneId={timeZoneId}
          onPress={() => onChange(movement.destination)}
        />
      ))}
    </>
  );
});

interface OptionProps {
  source: string;
  at: Maybe<Date>;
  timeZoneId: Zone;
}

/** Shows a place by its address. Until the address is known, it shows the coordinates. */
const PointOption = observer(function PointOption({
  point,
  onChoose,
  ...look
}: OptionProps & { point: Point; onChoose: (point: Point, name: string) => void }) {
  const label = useAddressAt(point) ?? `{${point.latitude ?? ''}, ${point.longitude ?? ''}}`;

  return <PositionOption {...look} label={label} onPress={() => onChoose(point, label)} />;
});

function PositionOption({
  source,
  label,
  at,
  timeZoneId,
  onPress,
}: OptionProps & { label: Maybe<string>; onPress: () => void }) {
  const formatInPlace = useFormatInPlace();
  return (
    <Button
      data-tone="blue"
      className="cursor-pointer rounded-control border border-tone-line bg-tone-soft px-3 py-2 text-left text-xs wrap-break-word text-tone-ink focus-inset hover:border-tone"
      onPress={onPress}
    >
      <span className="block">via {source}</span>
      <span className="block text-sm font-semibold">{label}</span>
      <span className="block">At {formatInPlace(at, 'LT l', timeZoneId)}</span>
    </Button>
  );
}
