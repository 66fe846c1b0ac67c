import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DirectionsServiceProxy } from '@data/directions/directions-service-proxy';
import { trackOf } from '@features/driver-movement/tracks/track';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { TimeMarker } from '@features/hauling/maps/time-marker';
import { decode } from '@googlemaps/polyline-codec';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { type LatLng, latLngOfSite } from '@platform/maps/geometry';
import { nearest } from '@ui/charts/scales';
import { MapLine } from '@ui/maps/map-line';
import { computed } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { usePlanTime } from '../panels/use-plan-time';
import type { MonitoredPlan } from '../records/monitored-plan';
import type { MonitoredShift } from '../records/monitored-shift';

interface DriverPathProps {
  plan: MonitoredPlan;
  shift: MonitoredShift;
  isFaint?: boolean;
  /** The time at which to mark the truck on its path. */
  asOf?: Date;
}

export const DriverPath = observer(function DriverPath({ plan, shift, isFaint, asOf }: DriverPathProps) {
  const time = usePlanTime(plan);
  const { value } = useDriverMovement({
    planId: plan.id,
    shiftId: shift.id,
    driverId: shift.sellerOperationsContactId,
    // Loads the path again with each poll, so that it ends at the truck's marker.
    asOf: isFaint ? undefined : Number(plan.lastRefreshedAt),
  });
  const track = useMemo(() => computed(() => value && trackOf(value)), [value]).get();
  const then = asOf && nearest(track?.samples ?? [], asOf, ({ at }) => at);

  return (
    <>
      {track?.fragments.map((path, index) => (
        <MapLine
          key={index}
          path={path}
          color="#ea580c"
          weight={isFaint ? 2 : 4}
          opacity={isFaint ? 0.35 : 0.9}
        />
      ))}
      {then && <TimeMarker position={then} time={time(then.at)} tone="orange" />}
    </>
  );
});

/** Draws the routes that the planner chose. Without any, it draws the quickest way to each material site and back. */
export const Routes = observer(function Routes({ plan }: { plan: MonitoredPlan }) {
  const directions = useService(DirectionsServiceProxy);
  const chosen = uniq(
    compact(
      plan.segments
        .flatMap(({ segment }) => segment.selectedGoogleRoute ?? [])
        .map((route) => route?.overview_polyline),
    ),
  );

  const { value: paths } = useComputedTask(chosen.join(), function* () {
    const found: LatLng[][] = chosen.map((line) => decode(line).map(([lat, lng]) => ({ lat, lng })));
    const origin = latLngOfSite(plan.jobSite);
    if (found.length > 0 || !origin) return found;

    for (const location of compact(plan.materialSites.map(latLngOfSite))) {
      const waypoints = [{ location, stopover: true }];
      const { routes } = yield* directions.route({
        origin,
        destination: origin,
        waypoints,
        optimizeWaypoints: true,
      });
      if (routes[0]) found.push(routes[0].path);
    }

    return found;
  });

  return paths?.map((path, index) => <MapLine key={index} path={path} weight={3} opacity={0.6} />);
});

export const JobSiteMovement = observer(function JobSiteMovement({ plan }: { plan: MonitoredPlan }) {
  const time = usePlanTime(plan);
  const trail = plan.jobProductionPlanJobSiteLocationEstimate?.coercedEstimates ?? [];
  const last = trail.at(-1);

  return (
    last && (
      <>
        <MapLine path={trail} color="#000080" opacity={1} />
        <TimeMarker position={last} time={`Last location of job site ${time(last.at)}`} />
      </>
    )
  );
});
