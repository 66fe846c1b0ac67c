import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DirectionsServiceProxy } from '@data/directions/directions-service-proxy';
import { trackOf } from '@features/driver-movement/tracks/track';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { PlannedRoutes, uniqueRoutes } from '@features/hauling/maps/planned-routes';
import { TimeMarker } from '@features/hauling/maps/time-marker';
import { latLngOfSite } from '@platform/maps/geometry';
import { nearest } from '@ui/charts/scales';
import { MapArrow } from '@ui/maps/map-arrow';
import { MapLine } from '@ui/maps/map-line';
import { computed } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { usePlanTime } from '../panels/use-plan-time';
import type { MonitoredPlan } from '../records/monitored-plan';
import type { MonitoredMaterialSite } from '../records/monitored-references';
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

/** Shows the routes that the planner chose. For a material site without one, this shows the quickest way there and back. */
export const Routes = observer(function Routes({ plan }: { plan: MonitoredPlan }) {
  const segments = plan.jobProductionPlanSegments;
  const chosenSiteIds = segments.map(
    (segment) => uniqueRoutes([segment]).length > 0 && segment.materialSiteId,
  );

  return (
    <>
      <PlannedRoutes segments={segments} />
      {plan.materialSites.map(
        (site) => !chosenSiteIds.includes(site.id) && <RoundTrip key={site.id} {...{ plan, site }} />,
      )}
    </>
  );
});

const RoundTrip = observer(function RoundTrip({
  plan,
  site,
}: {
  plan: MonitoredPlan;
  site: MonitoredMaterialSite;
}) {
  const directions = useService(DirectionsServiceProxy);
  const ends = [latLngOfSite(plan.jobSite), latLngOfSite(site)] as const;

  const { value: path } = useComputedTask(ends, function* ([origin, location]) {
    if (!origin || !location) return undefined;

    const { routes } = yield* directions.route({
      origin,
      destination: origin,
      waypoints: [{ location, stopover: true }],
      optimizeWaypoints: true,
    });
    return routes[0]?.path;
  });
  if (!path) return null;

  return (
    <>
      <MapLine path={path} weight={3} opacity={0.6} />
      <MapArrow path={path} at={0.3} title={`To ${site.name ?? 'the material site'} and back`} />
    </>
  );
});

export const JobSiteMovement = observer(function JobSiteMovement({ plan }: { plan: MonitoredPlan }) {
  const time = usePlanTime(plan);
  const trail = plan.jobProductionPlanJobSiteLocationEstimate?.coercedEstimates ?? [];
  const last = trail.at(-1);

  return (
    last && (
      <>
        <MapLine path={trail} color="#000080" opacity={1} />
        <MapArrow path={trail} at={0.2} color="#4299e1" title="Direction in which the job site moves" />
        <TimeMarker position={last} time={`Last location of job site ${time(last.at)}`} />
      </>
    )
  );
});
