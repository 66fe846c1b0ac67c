import { SiteMarker } from '@features/hauling/maps/site-marker';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { MapView } from '@ui/maps/map-view';
import type { ComponentProps } from 'react';

const MAP_MARGIN = 0.01;

export function SitesMap({
  places,
}: {
  places: readonly (ComponentProps<typeof SiteMarker> & { key: string })[];
}) {
  const points = compact(places.map(({ site }) => latLngOfSite(site)));

  return (
    <MapView label="Locations" bounds={boundsOf(points, MAP_MARGIN)} className="h-64">
      {places.map(({ key, ...place }) => (
        <SiteMarker key={key} {...place} />
      ))}
    </MapView>
  );
}
