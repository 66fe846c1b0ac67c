import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { latLngOf, squareAround } from '@platform/maps/geometry';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { EquipmentLocation } from '@records/equipment/equipment-location';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { MapView } from '@ui/maps/map-view';
import { FailedPart } from '@ui/states/failed-part';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { EquipmentMarker } from './equipment-marker';

/** Shows where a machine was last seen, and where a trip last left it. */
export const WhereaboutsCard = observer(function WhereaboutsCard({
  equipment,
}: {
  equipment: RecordOf<'equipment'>;
}) {
  const location = useService(EquipmentLocation);
  const formatWhen = useFormatWhen();

  // The two come from different systems, so each shows although the other cannot be loaded.
  const lastSeen = useComputedTask(equipment.id, (id) =>
    location.fetchEquipmentLastKnownLocationEstimateTask.perform([id]),
  );
  const lastMove = useComputedTask(equipment.id, () => equipment.fetchLastStopCompletionTask.perform());
  const completion = lastMove.value;
  const estimate = location.equipmentLastKnownLocationEstimates.get(equipment.id);
  const position = latLngOf({
    latitude: estimate?.lastKnownLatitude,
    longitude: estimate?.lastKnownLongitude,
  });

  return (
    <Card title="Whereabouts">
      {estimate && position && (
        <MapView label="Last known location" bounds={squareAround(position)} className="h-56">
          <EquipmentMarker estimate={estimate} isSelected />
        </MapView>
      )}
      <CardRow label="Last seen" isLoading={lastSeen.isLoading} valueIfBlank="Not in the last day">
        {lastSeen.errors.length > 0 ? (
          <FailedPart from={lastSeen} />
        ) : (
          estimate && formatWhen(estimate.lastKnownAt)
        )}
      </CardRow>
      <CardRow label="Last move" isLoading={lastMove.isLoading} valueIfBlank="None">
        {lastMove.errors.length > 0 ? (
          <FailedPart from={lastMove} />
        ) : (
          completion && (
            <Facts
              of={[
                completion.stop?.location?.name,
                formatWhen(completion.completedAt, { timeZone: zoneOf(equipment) }),
                completion.createdBy?.name,
              ]}
            />
          )
        )}
      </CardRow>
    </Card>
  );
});
