import { useViewState } from '@core/views/use-view-state';
import { CoordinatesMap } from '@ui/addresses/coordinates-map';
import { useAddressAt } from '@ui/addresses/use-address-at';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { LocateFixed } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { type EquipmentLocationProps, EquipmentLocationReport } from './equipment-location-report';

/** Lets a crew member say where a machine stands: on the map, or by the phone's position. */
export const EquipmentLocationForm = observer(function EquipmentLocationForm(props: EquipmentLocationProps) {
  const report = useViewState(EquipmentLocationReport, props);
  const {
    coordinates,
    stored,
    saveEquipmentLocationTask: saveTask,
    useCurrentLocationTask: locateTask,
  } = report;

  const shown = coordinates ?? stored;
  const address = useAddressAt(shown);

  return (
    <div className="grid grid-cols-1 gap-3">
      <CoordinatesMap
        label="Where it stands"
        hint={address ?? 'Tap the map, or use your location.'}
        center={report.center}
        value={shown}
        isDisabled={saveTask.isRunning}
        onChange={(chosen) => (report.coordinates = chosen)}
      />
      {stored && !coordinates && (
        <output>
          <Badge tone="green">Location saved</Badge>
        </output>
      )}
      <ServerErrors errors={saveTask.serverErrors} />

      <div className="grid grid-cols-1 gap-2 sm:grid-cols-2">
        <Btn size="lg" icon={LocateFixed} isPending={locateTask.isRunning} onClick={() => locateTask.start()}>
          Use Current Location
        </Btn>
        <Btn
          size="lg"
          variant="primary"
          isDisabled={!report.latLngValid}
          isPending={saveTask.isRunning}
          onClick={() => saveTask.start()}
        >
          Save Location
        </Btn>
      </div>
    </div>
  );
});
