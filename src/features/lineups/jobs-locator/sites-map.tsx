import { SiteMarker } from '@features/hauling/maps/site-marker';
import { uniq } from '@lib/lists/uniq';
import { mean } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { boundsOf, cornersOf, latLngOfSite, type Bounds } from '@platform/maps/geometry';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { LocatorPlan } from './records/locator-plan';

/** Shows the plans' job sites and material sites. The map only ever zooms out, so that it does not jump when the user filters. */
export const SitesMap = observer(function SitesMap({ plans }: { plans: readonly LocatorPlan[] }) {
  const allSites = [
    ...uniq(compact(plans.map((plan) => plan.jobSite))),
    ...uniq(plans.flatMap((plan) => plan.materialSites)),
  ];
  const points = compact(allSites.map(latLngOfSite));
  const [widest, setWidest] = useState<Bounds | null>(null);

  const bounds = boundsOf([...(widest ? cornersOf(widest) : []), ...points]);
  if (JSON.stringify(bounds) !== JSON.stringify(widest)) setWidest(bounds);

  const [lat, lng] = [mean(points.map((point) => point.lat)), mean(points.map((point) => point.lng))];

  return (
    <MapView
      label="Job sites and material sites"
      className="h-80 rounded-card border lg:sticky lg:top-title-bar lg:h-[calc(100vh-9rem)]"
      center={lat === null || lng === null ? undefined : { lat, lng }}
      bounds={bounds}
    >
      {allSites.map((site) => (
        <SiteMarker
          key={site.clientId}
          site={site}
          icon={site.isMaterialSite ? 'material-site' : 'job-site'}
        />
      ))}
    </MapView>
  );
});
