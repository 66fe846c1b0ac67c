import { DriverMarker } from '@features/hauling/maps/driver-marker';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import type { BoardProps } from '../status-board';
import { PlanRoutes } from './plan-routes';

const MARGIN_DEGREES = 0.02;

/** Shows every driver with a position, and the route of the chosen one. A click chooses a driver. */
export const DriversMap = observer(function DriversMap({ board }: BoardProps) {
  const { status, driverIds, screen } = board;
  const pickedId = driverIds.length === 1 ? driverIds[0] : undefined;
  const picked = board.entries.find(({ driverId }) => driverId === pickedId);

  const jobSites = uniq(
    compact(status.dayShifts.map((shift) => shift.truckerShiftSet && shift.jobScheduleShift?.jobSite)),
  );
  // The map opens on the sites of the listed shifts. A branch may work in several states, and the middle between them would be
  // empty.
  const shownSites = compact(board.shifts.map(({ jobScheduleShift }) => jobScheduleShift?.jobSite));
  const materialSites = uniq(board.shifts.flatMap(({ job }) => job?.materialSites ?? []));
  const plans = uniq(compact(picked?.shifts.map(({ jobProductionPlan }) => jobProductionPlan) ?? []));

  return (
    <MapView
      label="Drivers and sites"
      hidesStreetView
      bounds={boundsOf(compact(shownSites.map(latLngOfSite)), MARGIN_DEGREES)}
      className="h-80 grow rounded-card border lg:h-auto lg:min-h-0"
    >
      {jobSites.map((site) => (
        <SiteMarker key={site.id} site={site} icon="job-site" />
      ))}
      {materialSites.map((site) => (
        <SiteMarker key={site.id} site={site} icon="material-site" />
      ))}
      {plans.map(({ id }) => (
        <PlanRoutes key={id} planId={id} />
      ))}
      {board.entries.map(({ driverId, driverName }) => {
        const estimate = status.positions.of(driverId);

        return (
          estimate && (
            <DriverMarker
              key={driverId}
              userLocationEstimate={estimate}
              driverName={estimate.user?.name ?? driverName}
              isLive={estimate.isLive}
              selectedDriverId={pickedId}
              onSelectDriver={(id) => screen.setDriverIds([id])}
            />
          )
        );
      })}
    </MapView>
  );
});
