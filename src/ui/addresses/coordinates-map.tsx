import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { type Coordinates, coordinatesOf, type LatLng, latLngOf, type Point } from '@platform/maps/geometry';
import type { MapCanvas, MapType } from '@platform/maps/map-canvas';
import { Maps, type PlaceSuggestion } from '@platform/maps/maps';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { InputProps } from '@ui/inputs/input-props';
import { MapMarker } from '@ui/maps/map-marker';
import { MapView } from '@ui/maps/map-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { PlaceSearch } from './place-search';

interface CoordinatesMapProps extends InputProps<Point, Coordinates> {
  /** Where the map opens if there is no value. */
  center?: Point | null;
  zoom?: number;
  onLoad?: (map: MapCanvas) => void;
  /** Further markers. */
  children?: ReactNode;
}

/** Remembers whether the user has switched to satellite, so that the next map shows it too. */
class ChosenMapType extends Service {
  @tracked accessor value: MapType = 'roadmap';

  readonly choose = (type: MapType): void => {
    this.value = type;
  };
}

/** Sets a position without an address. A click or a drag moves the pin, and the search moves only the map. */
export const CoordinatesMap = observer(function CoordinatesMap(props: CoordinatesMapProps) {
  const { zoom = 13, onLoad, isDisabled, children } = props;
  const maps = useService(Maps);
  const mapType = useService(ChosenMapType);
  const branchCenter = latLngOf(useService(NavHierarchy).branchCenter);
  const position = latLngOf(props.value);

  const [search, setSearch] = useState('');
  const [chosenCenter, setChosenCenter] = useState<LatLng | null>(null);
  const center = chosenCenter ?? position ?? latLngOf(props.center) ?? branchCenter;

  const goToTask = useTask({ policy: 'restartable' }, function* ({ placeId, description }: PlaceSuggestion) {
    setSearch(description);

    const [place] = yield* fromPromise(() => maps.geocode({ placeId }));
    if (place) setChosenCenter(place.location);
  });

  function place(point: LatLng) {
    // Otherwise, the map would jump to the new pin.
    setChosenCenter(center);
    props.onChange(coordinatesOf(point));
    props.onCommit?.();
  }

  return (
    <div className={cn('grid min-w-0 grid-cols-1 gap-2', props.className)}>
      <PlaceSearch
        {...props}
        className={undefined}
        value={search}
        near={center}
        onChange={setSearch}
        onCommit={undefined}
        onPick={goToTask.start}
      />

      <MapView
        label={`${props.label} on the map`}
        center={center ?? undefined}
        zoom={center ? zoom : 4}
        mapType={mapType.value}
        hidesPlaces
        onLoad={onLoad}
        onMapTypeChange={mapType.choose}
        onClick={isDisabled ? undefined : place}
        className="rounded-control border"
      >
        {position && <MapMarker position={position} title="Pin" onDragEnd={isDisabled ? undefined : place} />}
        {children}
      </MapView>

      <p className="text-xs text-ink-muted tabular-nums">
        {position
          ? `${position.lat.toFixed(5)}, ${position.lng.toFixed(5)}`
          : 'Click the map to place the pin.'}
      </p>
    </div>
  );
});
