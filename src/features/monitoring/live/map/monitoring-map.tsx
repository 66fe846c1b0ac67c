import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DriverMovementStatsGenerator } from '@features/driver-movement/ticket-analysis/driver-movement-stats-generator';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { DriverMarker } from '@features/hauling/maps/driver-marker';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { toggled } from '@lib/lists/membership';
import { initials } from '@lib/text/initials';
import { compact, isPresent } from '@lib/values/presence';
import { boundsOf, latLngOf, latLngOfSite } from '@platform/maps/geometry';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Switch } from '@ui/inputs/switch';
import { LabelPin } from '@ui/maps/label-pin';
import { MapMarker } from '@ui/maps/map-marker';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { minutesText } from '../panels/quantity-text';
import type { MonitorProps } from '../plan-monitor';
import type { MonitoredShift } from '../records/monitored-shift';
import { DriverPath, JobSiteMovement, Routes } from './map-layers';
import { loadEquipmentPositions, loadPeoplePositions } from './positions';
import { ProximityForm } from './proximity-form';

const LAYERS = ['Routes', 'All paths', 'Job site trail'] as const;

/** Shows the plan's sites on a map, with the positions of its trucks, crew and equipment. */
export const MonitoringMap = observer(function MonitoringMap(props: MonitorProps) {
  const { monitor, plan } = props;
  const [layers, setLayers] = useState<(typeof LAYERS)[number][]>([]);
  const [isEditingProximity, setIsEditingProximity] = useState(false);
  const picked = monitor.selectedShift ?? monitor.selectedTransaction?.tenderJobScheduleShift;
  const places = compact([plan.jobSite, ...plan.materialSites].map(latLngOfSite));

  return (
    <Card
      title="Map"
      actions={
        plan.meta.current_user_can_update && (
          <Btn size="sm" onClick={() => setIsEditingProximity(true)}>
            Proximity
          </Btn>
        )
      }
    >
      <MapView label="Trucks and sites" bounds={boundsOf(places, 0.005)} className="h-80">
        {layers.includes('Routes') && <Routes plan={plan} />}
        {layers.includes('Job site trail') && <JobSiteMovement plan={plan} />}
        {layers.includes('All paths') &&
          plan.brokerShifts.map((shift) => <DriverPath key={shift.id} {...{ plan, shift }} isFaint />)}
        {picked && <DriverPath plan={plan} shift={picked} asOf={monitor.asOf} />}
        {plan.jobSite && <SiteMarker site={plan.jobSite} icon="job-site" />}
        {plan.materialSites.map((site) => (
          <SiteMarker key={site.id} site={site} icon="material-site" />
        ))}
        <Equipment {...props} />
        {plan.isLive && <People {...props} />}
      </MapView>
      <CardBody>
        <div className="flex flex-wrap gap-x-4 gap-y-1">
          {LAYERS.map((layer) => (
            <Switch
              key={layer}
              label={layer}
              value={layers.includes(layer)}
              onChange={() => setLayers(toggled(layers, layer))}
            />
          ))}
        </div>
      </CardBody>
      {picked && <TravelMinutes key={picked.id} {...props} shift={picked} />}
      {isEditingProximity && <ProximityForm plan={plan} onClose={() => setIsEditingProximity(false)} />}
    </Card>
  );
});

const People = observer(function People({ monitor, plan }: MonitorProps) {
  const { value: estimates } = useComputedTask(Number(plan.lastRefreshedAt), () => loadPeoplePositions(plan));

  return estimates?.map((estimate) => {
    const shift = plan.brokerShifts.find((each) => each.sellerOperationsContactId === estimate.userId);
    const name = estimate.user?.name;
    if (!shift)
      return <Pin key={estimate.id} at={estimate} title={name ?? 'Laborer'} text={initials(name)} />;

    return (
      <DriverMarker
        key={estimate.id}
        userLocationEstimate={estimate}
        driverName={name}
        isLive
        selectedDriverId={monitor.selectedShift?.sellerOperationsContactId}
        onSelectDriver={() => monitor.selectShift(shift)}
      />
    );
  });
});

const Equipment = observer(function Equipment({ monitor, plan }: MonitorProps) {
  const asOf = monitor.asOf ?? plan.lastRefreshedAt;
  const { value: estimates } = useComputedTask(Number(asOf), () => loadEquipmentPositions(plan, asOf));

  return estimates?.map((estimate) => {
    const kind = estimate.equipment?.equipmentClassification?.name ?? 'Equipment';

    return <Pin key={estimate.id} at={estimate} title={estimate.equipment?.nickname ?? kind} text={kind} />;
  });
});

interface PinProps {
  at: { lastKnownLatitude?: string | null; lastKnownLongitude?: string | null };
  title: string;
  text: string;
}

const Pin = observer(function Pin({ at, title, text }: PinProps) {
  const position = latLngOf({ latitude: at.lastKnownLatitude, longitude: at.lastKnownLongitude });

  return (
    position && (
      <MapMarker {...{ position, title }}>
        <LabelPin>{text}</LabelPin>
      </MapMarker>
    )
  );
});

/** Shows the driving minutes of the selected ticket. Without a selection, it takes the truck's last measured load. */
const TravelMinutes = observer(function TravelMinutes({
  monitor,
  plan,
  shift,
}: MonitorProps & { shift: MonitoredShift }) {
  const generator = useService(DriverMovementStatsGenerator);
  const { value: movement, isLoading } = useDriverMovement({
    planId: plan.id,
    shiftId: shift.id,
    driverId: shift.sellerOperationsContactId,
  });

  const { value: stats } = useComputedTask(
    [movement?.id, movement?.maxEventAt?.getTime(), shift.transactions.length],
    function* () {
      if (!movement) return [];

      return yield* generator.generateTask.perform({
        fromDriverMovement: movement,
        forMaterialTransaction: shift.transactions,
      });
    },
  );
  const measured = stats?.filter(({ actualTravelMinutes }) => isPresent(actualTravelMinutes)) ?? [];
  const ofTicket = measured.find(
    ({ materialTransaction }) => materialTransaction === monitor.selectedTransaction,
  );

  return (
    <CardRow label={ofTicket ? 'Travel of This Load' : 'Travel of Last Load'} isLoading={isLoading}>
      {minutesText((ofTicket ?? measured.at(-1))?.actualTravelMinutes)}
    </CardRow>
  );
});
