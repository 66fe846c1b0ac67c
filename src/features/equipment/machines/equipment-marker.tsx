import type { RecordOf } from '@core/store/record-types';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { latLngOf } from '@platform/maps/geometry';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Icon } from '@ui/icons/icon';
import { LabelPin } from '@ui/maps/label-pin';
import { MapMarker } from '@ui/maps/map-marker';
import { observer } from 'mobx-react-lite';

type Estimate = RecordOf<'equipment-location-estimate'>;

interface Props {
  estimate: Estimate;
  isSelected?: boolean;
  onSelect?: (estimate: Estimate) => void;
}

/** Marks on a map where a machine was last seen. */
export const EquipmentMarker = observer(function EquipmentMarker({ estimate, isSelected, onSelect }: Props) {
  const formatWhen = useFormatWhen();
  const position = latLngOf({ latitude: estimate.lastKnownLatitude, longitude: estimate.lastKnownLongitude });
  const label = formatEquipmentLabel(estimate.equipment);
  if (!position) return null;

  return (
    <MapMarker
      position={position}
      title={joinPresent([label, formatWhen(estimate.lastKnownAt)], ', ')}
      zIndex={isSelected ? 1 : 0}
      onClick={onSelect && (() => onSelect(estimate))}
    >
      <LabelPin tone={isSelected ? undefined : 'slate-100'}>
        <Icon name="equipment" size="sm" />
        <span className="max-w-40 truncate">{label}</span>
      </LabelPin>
    </MapMarker>
  );
});
