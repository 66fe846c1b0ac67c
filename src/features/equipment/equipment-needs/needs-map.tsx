import { SiteMarker } from '@features/hauling/maps/site-marker';
import { groupToMap } from '@lib/lists/group-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { Card } from '@ui/cards/card';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import type { Need } from './need-pairs';

/** A map of the job sites that need machines. */
export const NeedsMap = observer(function NeedsMap({ needs }: { needs: readonly Need[] }) {
  const sites = [...groupToMap(needs, ({ jobSite }) => jobSite)];
  const points = compact(sites.map(([site]) => latLngOfSite(site)));
  if (points.length === 0) return null;

  return (
    <Card className="overflow-hidden print:hidden">
      <MapView label="Job sites" bounds={boundsOf(points)} className="h-64">
        {sites.map(
          ([site, own]) =>
            site && (
              <SiteMarker
                key={site.id}
                icon="job-site"
                site={{
                  ...site.addressCoordinates,
                  addressLatitude: site.addressLatitude,
                  addressLongitude: site.addressLongitude,
                  name: own[0].jobProductionPlan?.jobName,
                  address: joinPresent([countOf(own.length, 'machine'), site.addressFormatted], ', '),
                }}
              />
            ),
        )}
      </MapView>
    </Card>
  );
});
