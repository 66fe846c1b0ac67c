import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { latLngOf, squareAround } from '@platform/maps/geometry';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { EquipmentLocation } from '@records/equipment/equipment-location';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { MapView } from '@ui/maps/map-view';
import { Loaded } from '@ui/states/loaded';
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

  const loading = useComputedTask(equipment.id, function* (id) {
    const [completion] = yield* all([
      equipment.fetchLastStopCompletionTask.perform(),
      location.fetchEquipmentLastKnownLocationEstimateTask.perform([id]),
    ]);

    return { completion };
  });
  const estimate = location.equipmentLastKnownLocationEstimates.get(equipment.id);
  const position = latLngOf({
    latitude: estimate?.lastKnownLatitude,
    longitude: estimate?.lastKnownLongitude,
  });

  return (
    <Card title="Whereabouts">
      <Loaded from={loading}>
        {({ completion }) => (
          <>
            {estimate && position && (
              <MapView label="Last known location" bounds={squareAround(position)} className="h-56">
                <EquipmentMarker estimate={estimate} isSelected />
              </MapView>
            )}
            <CardRow label="Last seen" valueIfBlank="Not in the last day">
              {estimate && formatWhen(estimate.lastKnownAt)}
            </CardRow>
            <CardRow label="Last move" valueIfBlank="None">
              {completion && (
                <Facts
                  of={[
                    completion.stop?.location?.name,
                    formatWhen(completion.completedAt),
                    completion.createdBy?.name,
                  ]}
                />
              )}
            </CardRow>
          </>
        )}
      </Loaded>
    </Card>
  );
});
