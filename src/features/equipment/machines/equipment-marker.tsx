import type { RecordOf } from '@core/store/record-types';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { latLngOf } from '@platform/maps/geometry';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Icon } from '@ui/icons/icon';
import { LabelPin } from '@ui/maps/label-pin';
import { MapMarker } from '@ui/maps/map-marker';
import { observer } from 'mobx-react-lite';

interface Props {
  estimate: RecordOf<'equipment-location-estimate'>;
  isSelected?: boolean;
}

/** Marks on a map where a machine was last seen. */
export const EquipmentMarker = observer(function EquipmentMarker({ estimate, isSelected }: Props) {
  const formatWhen = useFormatWhen();
  const position = latLngOf({ latitude: estimate.lastKnownLatitude, longitude: estimate.lastKnownLongitude });
  const label = formatEquipmentLabel(estimate.equipment);
  if (!position) return null;

  return (
    <MapMarker
      position={position}
      title={joinPresent([label, formatWhen(estimate.lastKnownAt)], ', ')}
      zIndex={isSelected ? 1 : 0}
    >
      <LabelPin tone={isSelected ? undefined : 'slate-100'}>
        <Icon name="equipment" size="sm" />
        <span className="max-w-40 truncate">{label}</span>
      </LabelPin>
    </MapMarker>
  );
});
