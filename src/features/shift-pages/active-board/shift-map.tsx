import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Server } from '@data/server/server';
import { DriverMarker } from '@features/hauling/maps/driver-marker';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import type { ActiveBoard } from './active-board';

/** Shows the sites of the listed shifts, and the drivers who may still be at work. */
export const ShiftMap = observer(function ShiftMap({ board }: { board: ActiveBoard }) {
  const queryAll = useService(QueryAll);
  const server = useService(Server);
  const shifts = board.filteredShifts;
  const current = board.currentShifts;
  const driverIds = uniq(compact(current.map(({ acceptedDriverId }) => acceptedDriverId))).join(',');

  const estimates = useComputedTask(driverIds, function* (user) {
    if (!user) return [];

    return yield* queryAll.perform('user-location-estimate', {
      filter: { user, as_of: server.now().toISOString() },
      include: 'user',
    });
  });
  useRefreshWhileShown(estimates);

  const jobSites = uniq(compact(shifts.map(({ jobProductionPlan }) => jobProductionPlan?.jobSite)));
  const materialSites = uniq(shifts.flatMap(({ job }) => job?.materialSites ?? []));
  const points = compact([...jobSites, ...materialSites].map(latLngOfSite));

  return (
    <MapView label="Drivers and sites" bounds={boundsOf(points, 0.02)} className="h-96 rounded-card border">
      {jobSites.map((site) => (
        <SiteMarker key={site.id} site={site} icon="job-site" />
      ))}
      {materialSites.map((site) => (
        <SiteMarker key={site.id} site={site} icon="material-site" />
      ))}
      {estimates.value?.map((estimate) => {
        const shift = current.find(({ acceptedDriverId }) => acceptedDriverId === estimate.userId);

        return (
          shift && (
            <DriverMarker
              key={shift.id}
              userLocationEstimate={estimate}
              driverName={shift.acceptedDriver?.name}
              isLive
              selectedDriverId={board.selectedShift?.acceptedDriverId}
              onSelectDriver={() => (board.selectedShiftId = shift.id)}
            />
          )
        );
      })}
    </MapView>
  );
});
