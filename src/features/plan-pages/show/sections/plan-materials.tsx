import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { OutOfUseMark } from '@features/plan-editing/materials/out-of-use-mark';
import { materialQuantity } from '@features/plan-editing/materials/plan-material';
import { canUserEdit, type PlanProps } from '@features/plans/frame/plan';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { metersToMiles } from '@lib/units/distance';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MaterialSiteSwap } from '../editors/material-site-swap';

export const PlanMaterials = observer(function PlanMaterials({ plan }: PlanProps) {
  const [siteToSwap, setSiteToSwap] = useState<RecordOf<'material-site'> | null>(null);
  const materials = plan.jobProductionPlanMaterialTypes;

  if (materials.length === 0) return <EmptyState isCompact title="The plan has no materials" />;

  return (
    <>
      <List aria-label="Materials">
        {materials.map((material) => {
          const { clientId, displayName, materialSite } = material;

          return (
            <ListItem
              key={clientId}
              icon="material-type"
              title={displayName}
              subtitle={materialSite && <Haul jobSite={plan.jobSite} materialSite={materialSite} />}
              aside={
                <>
                  <OutOfUseMark plan={plan} material={material} />
                  {materialQuantity(material)}
                </>
              }
              actions={
                materialSite &&
                canUserEdit(plan) && (
                  <Btn icon="exchange" onClick={() => setSiteToSwap(materialSite)}>
                    Swap Site
                  </Btn>
                )
              }
            />
          );
        })}
      </List>

      {siteToSwap && (
        <MaterialSiteSwap plan={plan} oldMaterialSite={siteToSwap} onClose={() => setSiteToSwap(null)} />
      )}
    </>
  );
});

interface HaulProps {
  jobSite: RecordOf<'job-site'> | null;
  materialSite: RecordOf<'material-site'>;
}

const Haul = observer(function Haul({ jobSite, materialSite }: HaulProps) {
  const maps = useService(GoogleMapsService);

  const meters = useComputedTask([jobSite?.id, materialSite.id], () =>
    maps.getDistance(
      { latitude: jobSite?.addressLatitude, longitude: jobSite?.addressLongitude },
      { latitude: materialSite.addressLatitude, longitude: materialSite.addressLongitude },
    ),
  );

  // The distance is an extra. If it cannot be loaded, the name stands alone.
  const miles = meters.errors.length === 0 && meters.value ? metersToMiles(meters.value) : null;

  return joinPresent(
    [materialSite.name, miles ? `${formatNumber(miles, { type: 'distance' })} mi from the job` : null],
    ' · ',
  );
});
