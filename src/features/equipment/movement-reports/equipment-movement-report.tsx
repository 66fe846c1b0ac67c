import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { loadTrips, type TripDays, tripsOn } from '@features/equipment/dispatching/trip-query';
import { stageOf } from '@features/equipment/trips/trip-stage';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

/** Lists the trips that carry at least one machine. */
export const EquipmentMovementReport = observer(function EquipmentMovementReport(days: TripDays) {
  const store = useService(Store);
  const formatDateTime = useFormatDateTime();

  const { current: loading } = useComputedTask({ ...days }, (wanted) => loadTrips(store, wanted));
  const trips = tripsOn(store, days).filter(({ equipments }) => equipments.length > 0);

  return (
    <Loaded from={loading}>
      {() => (
        <DataTable
          title="Equipment Movement"
          rows={trips}
          isExportable
          defaultSort={{ by: 'Start', direction: 'ascending' }}
          emptyText="No trips on these days"
          columns={[
            {
              header: 'Start',
              value: (trip) => trip.effectiveTripDate,
              cell: (trip) =>
                formatDateTime(trip.effectiveTripDate, 'l LT', {
                  timeZone: zoneOf(trip.jobProductionPlan ?? trip),
                }),
            },
            { header: 'Job number', value: (trip) => trip.jobNumber },
            {
              header: 'Equipment',
              value: (trip) => trip.equipments.map((piece) => formatEquipmentLabel(piece)).join(', '),
            },
            { header: 'Stops', value: stopsOf, className: 'whitespace-normal min-w-64' },
            { header: 'Trucker', value: (trip) => trip.trucker?.companyName },
            { header: 'Driver', value: (trip) => trip.driver?.name ?? trip.draftDriver?.name },
            { header: 'Trailer', value: (trip) => trip.trailer?.number ?? trip.draftTrailer?.number },
            { header: 'Status', value: (trip) => stageOf(trip).label },
          ]}
        />
      )}
    </Loaded>
  );
});

/** Returns the names of all stops. A round trip has the same name at both ends. */
function stopsOf(trip: Trip): string {
  return joinPresent(
    sortBy(trip.stops, 'sequenceIndex').map(({ location }) => location?.name),
    ', ',
  );
}
