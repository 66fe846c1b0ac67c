import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { latLngOf } from '@platform/maps/geometry';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { MapMarker } from '@ui/maps/map-marker';
import { MapView } from '@ui/maps/map-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type AddressPickerProps, AddressPickerState } from './address-picker-state';
import { PlaceSearch } from './place-search';

const WHOLE_COUNTRY_ZOOM = 4;
const CITY_ZOOM = 11;

/**
 * Lets the user enter an address: by a search, by placing a pin, or from the device's position. In a form:
 * `{...addressField(form, 'address')}`.
 */
export const AddressPicker = observer(function AddressPicker(props: AddressPickerProps) {
  const picker = useViewState(AddressPickerState, props);
  const branchCenter = latLngOf(useService(NavHierarchy).branchCenter);
  const start = props.startsAt ?? branchCenter;
  const { pin, value, resolvedAddress } = picker;
  const movePin = props.isDisabled ? undefined : picker.movePin;

  return (
    <div className={cn('grid min-w-0 grid-cols-1 gap-2', props.className)}>
      <PlaceSearch
        {...props}
        className={undefined}
        value={value.address}
        warning={picker.problem ?? props.warning}
        isBusy={picker.resolveTask.isRunning}
        near={pin ?? start}
        onChange={picker.type}
        onCommit={picker.finishTyping}
        onPick={picker.pick}
      />

      <div className="overflow-hidden rounded-control border">
        <MapView
          label={`${props.label} on the map`}
          center={start ?? undefined}
          zoom={start ? CITY_ZOOM : WHOLE_COUNTRY_ZOOM}
          bounds={picker.view}
          onClick={movePin}
          className="h-64"
        >
          {pin && <MapMarker position={pin} title="Pin" onDragEnd={movePin} />}
        </MapView>

        <div className="flex items-center justify-between gap-3 border-t bg-surface py-1 pr-1 pl-3">
          <p className="min-w-0 text-xs text-ink-muted">
            {pin ? 'Drag the pin to the exact spot.' : 'Search, or click the map to place the pin.'}
            {resolvedAddress && resolvedAddress !== value.address && ` It is at ${resolvedAddress}.`}
          </p>
          <Btn
            variant="ghost"
            size="sm"
            icon="location-arrow"
            isDisabled={props.isDisabled}
            onClick={picker.getUserLocation}
          >
            Use My Location
          </Btn>
        </div>
      </div>

      <Checkbox
        label="Keep my own wording for this address"
        value={picker.canEnterCustomAddress}
        isDisabled={props.isDisabled}
        onChange={picker.setCanEnterCustomAddress}
      />
    </div>
  );
});
