import type { RecordOf } from '@core/store/record-types';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LocationLink } from './location-link';

const MAP_MARGIN = 0.01;

interface Props {
  job: RecordOf<'job'>;
  startSite?: RecordOf<'job-schedule-shift'>['startSite'];
}

/** Shows the sites at which the trucks of a job start, load and deliver. */
export const ShiftPlaces = observer(function ShiftPlaces({ job, startSite }: Props) {
  const [showFullMap, setShowFullMap] = useState(false);
  const { jobSite, materialSites, materialTypes } = job;
  const points = compact([jobSite, startSite, ...materialSites].map(latLngOfSite));

  const hauls = job.jobProductionPlan?.jobProductionPlanMaterialTypes ?? [];
  const materialsAt = (site: { id: string }) =>
    compact(
      hauls
        .filter(({ materialSiteId }) => materialSiteId === site.id)
        .map(({ materialType }) => materialType?.displayName ?? materialType?.name),
    ).join(', ');

  const siteOf = (type: { id: string }) =>
    hauls.find(({ materialTypeId }) => materialTypeId === type.id)?.materialSite;
  const isListed = (site: ReturnType<typeof siteOf>) => materialSites.some(({ id }) => id === site?.id);

  return (
    <Card
      title="Locations"
      actions={
        points.length > 0 && (
          <Btn
            variant="ghost"
            size="sm"
            icon={showFullMap ? 'compress' : 'expand'}
            aria-label={showFullMap ? 'Smaller map' : 'Larger map'}
            onClick={() => setShowFullMap(!showFullMap)}
          />
        )
      }
    >
      {points.length > 0 && (
        <MapView
          label="Locations"
          bounds={boundsOf(points, MAP_MARGIN)}
          className={showFullMap ? 'h-128' : 'h-56'}
        >
          {jobSite && <SiteMarker site={jobSite} icon="job-site" isStartSite={jobSite === startSite} />}
          {materialSites.map((site) => (
            <SiteMarker key={site.id} site={site} icon="material-site" isStartSite={site === startSite} />
          ))}
        </MapView>
      )}

      {startSite && (
        <CardRow label="Start at">
          <LocationLink site={startSite} />
        </CardRow>
      )}
      {materialSites.map((site) => (
        <CardRow key={site.id} label="Material site">
          <LocationLink site={site} />
          <span className="block wrap-anywhere">{materialsAt(site)}</span>
        </CardRow>
      ))}
      {/* Materials that none of these sites loads: their site is not set, or was added to the plan later. */}
      {materialTypes
        .filter((type) => !isListed(siteOf(type)))
        .map((type) => {
          const site = siteOf(type);

          return (
            <CardRow key={type.id} label="Material">
              <span className="block wrap-anywhere">{type.displayName ?? type.name}</span>
              {site ? (
                <LocationLink site={site} />
              ) : (
                <span className="text-ink-subtle">Its site is not set</span>
              )}
            </CardRow>
          );
        })}
      <CardRow label="Job site">{jobSite && <LocationLink site={jobSite} />}</CardRow>
    </Card>
  );
});
