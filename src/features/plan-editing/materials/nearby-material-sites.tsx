import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import { QueryAll } from '@data/loading/query-all';
import { sortBy } from '@lib/lists/sort-by';
import { formatMetersAsMiles, truckDrivingMinutes } from '@lib/units/distance';
import { latLngOfSite, milesBetweenSites } from '@platform/maps/geometry';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { materialName, type PlanMaterial } from './plan-material';

type JobSite = RecordOf<'job-site'>;

const RADII = [10, 25, 50, 100].map((value) => ({ value, label: `${value} mi` }));

interface Props {
  jobSite: JobSite;
  material: PlanMaterial;
  /** How far to search. Without this, the user chooses. */
  withinMiles?: number;
  onClose: () => void;
}

/** The branch's sites that handle a material, nearest to the job first. */
export const NearbyMaterialSites = observer(function NearbyMaterialSites({
  jobSite,
  material,
  onClose,
  ...props
}: Props) {
  const queryAll = useService(QueryAll);
  const { branchId } = useService(NavHierarchy);
  const [chosenMiles, setChosenMiles] = useState(25);
  const withinMiles = props.withinMiles ?? chosenMiles;

  const sites = useComputedTask(withinMiles, function* (miles) {
    const job = latLngOfSite(jobSite);
    if (!job || !branchId) return [];

    const found = yield* queryAll.perform('material-site', {
      filter: {
        broker: branchId,
        address_near: [job.lat, job.lng, miles].join('|'),
        material_types: material.materialTypeId,
        operating_status: 'active',
      },
    });

    return sortBy(found, (site) => milesBetweenSites(jobSite, site) ?? Infinity);
  });

  return (
    <Dialog title="Nearby Sites" description={materialName(material)} onClose={onClose}>
      <div className="flex flex-col gap-4">
        {props.withinMiles === undefined && (
          <SegmentedInput label="Within" options={RADII} value={chosenMiles} onChange={setChosenMiles} />
        )}
        <LoadedList
          from={sites.current}
          empty={{ title: `No site within ${withinMiles} miles has this material`, isCompact: true }}
        >
          {(site) => (
            <NearbySite site={site} jobSite={jobSite} isInUse={site.id === material.materialSiteId} />
          )}
        </LoadedList>
      </div>
    </Dialog>
  );
});

interface SiteProps {
  site: RecordOf<'material-site'>;
  jobSite: JobSite;
  isInUse: boolean;
}

const NearbySite = observer(function NearbySite({ site, jobSite, isInUse }: SiteProps) {
  const calculator = useService(DistanceCalculator);
  const { value: drive } = useComputedTask(site.id, () => calculator.getDirections(site, jobSite));

  return (
    <ListItem
      title={site.name}
      subtitle={site.address}
      aside={
        <>
          {isInUse && <Badge tone="green">In use</Badge>}
          {drive && `${formatMetersAsMiles(drive.distance)} · ${truckDrivingMinutes(drive.drivingTime)} min`}
        </>
      }
    />
  );
});
