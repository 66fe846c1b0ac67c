import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import { formatMetersAsMiles, truckDrivingMinutes } from '@lib/units/distance';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { MapArrow } from '@ui/maps/map-arrow';
import { MapLine } from '@ui/maps/map-line';
import { MapView } from '@ui/maps/map-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { type MarkedSite, SiteMarker } from './site-marker';

interface RouteMapProps {
  /** Usually the material site. */
  from: MarkedSite;
  to: MarkedSite;
  className?: string;
  /** More markers for the map. */
  children?: ReactNode;
}

/** Two sites, the way between them, and how long a truck takes for it. */
export const RouteMap = observer(function RouteMap({ from, to, className, children }: RouteMapProps) {
  const calculator = useService(DistanceCalculator);
  const ends = compact([latLngOfSite(from), latLngOfSite(to)]);

  const { value: directions, isLoading } = useComputedTask(JSON.stringify(ends), () =>
    calculator.getDirections(from, to),
  ).current;

  return (
    <div className={cn('relative h-80 overflow-hidden', className)}>
      <MapView label="Route" bounds={directions?.route.bounds ?? boundsOf(ends)} className="h-full">
        {directions && (
          <>
            <MapLine path={directions.route.path} />
            <MapArrow path={directions.route.path} title={`To ${to.name ?? 'the site'}`} />
          </>
        )}
        <SiteMarker site={from} icon="material-site" />
        <SiteMarker site={to} icon="job-site" />
        {children}
      </MapView>

      {!isLoading && (
        <output className="absolute top-2.5 right-2.5 rounded-control border bg-raised px-2.5 py-1.5 text-xs font-medium tabular-nums shadow-card">
          {directions
            ? `${formatMetersAsMiles(directions.distance)} · ${truckDrivingMinutes(directions.drivingTime)} min by truck`
            : 'No route found'}
        </output>
      )}
    </div>
  );
});
